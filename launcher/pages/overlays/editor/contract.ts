import { useEffect } from 'react';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { SaveStatus } from '../page-state.ts';

export interface SaveReport {
  status: SaveStatus;
  retry?: () => void;
}

/** What the page hands to the editor of the selected overlay, which it keys by the overlay's id. */
export interface EditorProps<Overlay> {
  overlay: Overlay;
  platform: LivePlatform;
  linkBase: string | undefined;
  /** The picture behind the previews. */
  art: string | null;
  onStatus: (report: SaveReport) => void;
  onSelect: (id: string) => void;
}

export function useSaveReport(
  onStatus: (report: SaveReport) => void,
  status: SaveStatus,
  flush: () => unknown,
) {
  const retry = useStableCallback(flush);
  useEffect(() => onStatus({ status, retry }), [onStatus, status, retry]);
}
