/*
 * Reduces the updater's state to the few shapes that the notices and the bar draw, so they need to
 * look at nothing but kind. States without a view, and a status that is still undefined, become
 * null.
 */
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';

/** The update as the window's bar and its notices show it. */
export type ChromeUpdateView =
  | { kind: 'downloading'; version?: string; percent: number }
  | { kind: 'ready'; version: string }
  | { kind: 'failed'; message: string; isRefused?: boolean };

export function updateView(update: AutoUpdateUiState | undefined): ChromeUpdateView | null {
  switch (update?.state) {
    case 'available':
      return { kind: 'downloading', version: update.info.version, percent: 0 };
    case 'downloading': {
      // Rounds first and clamps afterwards: 100.6 becomes 101 and then 100, and -3 becomes 0.
      const percent = Math.min(100, Math.max(0, Math.round(update.info.percent)));
      // The updater may report null here, while the view knows only a string or undefined.
      return { kind: 'downloading', version: update.info.version ?? undefined, percent };
    }
    case 'downloaded':
      return { kind: 'ready', version: update.info.version };
    case 'error':
      return { kind: 'failed', message: update.message, isRefused: update.isRefused };
    default:
      return null;
  }
}
