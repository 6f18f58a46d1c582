export interface RunCommand {
  code: string;
  params: Record<string, unknown>;
  at: number;
}

export type GameAnswer = { status: number; body: Record<string, unknown> } | { raw: string } | 'nothing';

/** What listens on a game's port while it runs. */
export interface PracticeGame {
  readonly commands: RunCommand[];
  /** `path` has its query, but not what all paths of the engine begin with. */
  answer(method: string, path: string, text: string): GameAnswer;
  /** The game was closed. */
  forget(): void;
}
