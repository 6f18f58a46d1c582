import type { LivePlatform } from '#shared/live/platforms.ts';

/** What the page hands to the editor of the selected overlay, which it keys by the overlay's id. */
export interface EditorProps<Overlay> {
  overlay: Overlay;
  platform: LivePlatform;
  linkBase: string | undefined;
  /** The picture behind the previews. */
  art: string | null;
  onSelect: (id: string) => void;
}
