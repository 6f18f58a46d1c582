import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';

const codeOf = (error: unknown): string => (error as NodeJS.ErrnoException)?.code ?? '';

const DISK_FULL = ['ENOSPC', 'EDQUOT'];
export const FREE_SOME_SPACE: string = GAME_FAILURES.diskFull;
export const isDiskFull = (error: unknown): boolean => DISK_FULL.includes(codeOf(error));

const EXPLANATIONS: ReadonlyMap<string, string> = new Map([
  ['EISDIR', GAME_FAILURES.folderInPlace],
  ...DISK_FULL.map((code): [string, string] => [code, FREE_SOME_SPACE]),
  ...['EBUSY', 'EPERM', 'EACCES', 'ETXTBSY'].map((code): [string, string] => [code, GAME_FAILURES.fileInUse]),
]);

/** Rethrows a failed write with a message for the streamer: which file, and what to do. */
export const inPlainWords =
  (rel: string) =>
  (error: unknown): never => {
    const explanation = EXPLANATIONS.get(codeOf(error));
    throw explanation
      ? new Error(fillParams(GAME_FAILURES.notWritten, { file: rel, reason: explanation }), { cause: error })
      : error;
  };
