import type { JumpscareShowRequest } from '../rules/effects.ts';

/** The scare window's own channels. Its page reaches nothing else of the application. */
export const SCARE_CHANNELS = { show: 'jumpscare:show-overlay', hide: 'jumpscare:hide-overlay' } as const;

/**
 * "external": the window is always there under its own title, for a broadcasting program; "overlay": only as long as
 * it shows a picture.
 */
export type JumpscareDisplayMode = 'overlay' | 'external';

/** The window's name in "external" mode, by which window capture finds it. */
export const OBS_WINDOW_TITLE = 'Kelvori Jumpscare Window';

/** The number tells the end of one scare from the beginning of the next. */
export type NumberedScare = JumpscareShowRequest & { id: number };

/** All that the window's page can hear and say. */
export interface ScareBridge {
  onShow(show: (scare: NumberedScare) => void): () => void;
  /** The scare with this number is over. */
  hideOverlay(id: number): void;
}
