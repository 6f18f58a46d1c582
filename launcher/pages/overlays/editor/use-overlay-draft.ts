/*
 * Lays the unsaved edits over an overlay and hands out the functions that make them. A change goes
 * into the draft that `useAutosave` keeps under the overlay's key, and `edited` is built from that
 * draft. When it is stored, a blank name gives way to the overlay's own.
 */
import { useAutosave } from '#launcher/data/saving/autosave.ts';
import { overlayDraftKey, patchStreamOverlay } from '#launcher/data/stream-overlay-writes.ts';
import type { StreamOverlay } from '#shared/stream-overlays/records.ts';

/** The overlay with the edits that aren't stored yet. They save themselves, also after the editor has closed. */
export function useOverlayDraft<Overlay extends StreamOverlay>(overlay: Overlay) {
  const { id, name, enabled, style, defaultConfig } = overlay;
  const { draft, setDraft, flush } = useAutosave(
    overlayDraftKey(id),
    { name, enabled, style, defaultConfig },
    (edits) => patchStreamOverlay({ id, patch: { ...edits, name: edits.name.trim() || name } }),
  );
  const edited: Overlay = { ...overlay, ...draft };
  return {
    edited,
    flush,
    change: (patch: { name: string } | { enabled: boolean }) => setDraft((last) => ({ ...last, ...patch })),
    // Builds on `last`, so that two changes in a row both count, and merges one level deep: the
    // other fields of `style` stay, while a nested value is replaced whole.
    changeStyle: (patch: Partial<Overlay['style']>) =>
      setDraft((last) => ({ ...last, style: { ...last.style, ...patch } })),
    changeConfig: (patch: Partial<Overlay['defaultConfig']>) =>
      setDraft((last) => ({ ...last, defaultConfig: { ...last.defaultConfig, ...patch } })),
  };
}
