export type KeyboardQueueStatus = {
  /** Chords that wait; the one that is being pressed doesn't count. */
  depth: number;
  running: boolean;
  /** The last press that failed, until one succeeds. */
  lastError: { gameId: string; message: string } | null;
  /** Some game's keys are switched on, or none was ever switched. */
  enabled: boolean;
};

export const DEFAULT_KEYBOARD_GAP_MS = 250;
