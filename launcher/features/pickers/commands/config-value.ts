/**
 * Joins a chosen command and its timing with a game id, which may be null.
 */
export interface CommandChoice {
  /** Null: no event. */
  commandId: string | null;
  commandParams: Record<string, string>;
}

export interface CommandTiming {
  recurrence: number;
  delayMs: number;
}

export interface CommandConfigValue extends CommandChoice, CommandTiming {
  gameId: string | null;
}
