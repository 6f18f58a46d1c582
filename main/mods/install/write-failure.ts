const codeOf = (error: unknown): string => (error as NodeJS.ErrnoException)?.code ?? '';

const DISK_FULL = ['ENOSPC', 'EDQUOT'];
export const FREE_SOME_SPACE = 'The disk is full. Free some space and try again.';
export const isDiskFull = (error: unknown): boolean => DISK_FULL.includes(codeOf(error));

const EXPLANATIONS: ReadonlyMap<string, string> = new Map([
  ['EISDIR', 'A folder of that name is in its place.'],
  ...DISK_FULL.map((code): [string, string] => [code, FREE_SOME_SPACE]),
  ...['EBUSY', 'EPERM', 'EACCES', 'ETXTBSY'].map((code): [string, string] => [
    code,
    'Close the game and everything else that uses its folder, then try again.',
  ]),
]);

/** Rethrows a failed write with a message for the streamer: which file, and what to do. */
export const inPlainWords =
  (rel: string) =>
  (error: unknown): never => {
    const explanation = EXPLANATIONS.get(codeOf(error));
    throw explanation ? new Error(`Couldn't write ${rel}. ${explanation}`, { cause: error }) : error;
  };
