const EXPLANATIONS: ReadonlyMap<string, string> = new Map([
  ['EISDIR', 'A folder of that name is in its place.'],
  ['ENOSPC', 'The disk is full. Free some space and try again.'],
  ['EDQUOT', 'The disk is full. Free some space and try again.'],
  ...['EBUSY', 'EPERM', 'EACCES', 'ETXTBSY'].map((code): [string, string] => [
    code,
    'Close the game and everything else that uses its folder, then try again.',
  ]),
]);

/** For the streamer: which file, and what to do about it. */
export const inPlainWords =
  (rel: string) =>
  (error: unknown): never => {
    const explanation = EXPLANATIONS.get((error as NodeJS.ErrnoException)?.code ?? '');
    throw explanation ? new Error(`Couldn't write ${rel}. ${explanation}`, { cause: error }) : error;
  };
