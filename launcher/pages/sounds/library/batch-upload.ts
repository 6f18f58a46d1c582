/*
 * Sends a batch of files through a given upload function and words the failures as one message.
 * uploadBatch records failed files with their raw error, cancelled ones included.
 * batchUploadErrorText then drops the cancelled ones and groups the rest by their translated
 * reason.
 */
import { IpcError } from '#launcher/data/ipc-error.ts';
import { isCancelled, uploadErrorText } from '#launcher/features/pickers/sounds/sound-words.ts';
import { commaList } from '#launcher/kit/format.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount } from '#launcher/kit/text.ts';

const NAMES_SHOWN = 3;

export interface NotAdded {
  name: string;
  error: unknown;
}

/** One file at a time. After a rate limit the rest isn't sent, nor once `goesOn` is false. */
export async function uploadBatch(
  files: readonly File[],
  upload: (file: File) => Promise<unknown>,
  goesOn: () => boolean,
): Promise<NotAdded[]> {
  const notAdded: NotAdded[] = [];
  for (const [at, file] of files.entries()) {
    if (!goesOn()) break;
    try {
      await upload(file);
    } catch (error) {
      // `at` is the index of the file that hit the limit, so the slice takes it and the unsent
      // ones after it, all with this error. Files left over when `goesOn` turns false are not in
      // the result.
      if (error instanceof IpcError && error.code === 'RATE_LIMITED')
        return [...notAdded, ...files.slice(at).map(({ name }) => ({ name, error }))];
      notAdded.push({ name: file.name, error });
    }
  }
  return notAdded;
}

/** One message for a whole batch, with the files' names by reason. */
export function batchUploadErrorText(
  notAdded: readonly NotAdded[],
  total: number,
  t: Translate,
): string | null {
  const failed = notAdded.filter(({ error }) => !isCancelled(error));
  const [first] = failed;
  if (!first) return null;
  if (failed.length === 1) return uploadErrorText(first.error, t, first.name);

  const reasonOf = ({ error }: NotAdded) => uploadErrorText(error, t);
  const groups = [...new Set(failed.map(reasonOf))].map((reason) => {
    const files = failed.filter((file) => reasonOf(file) === reason);
    const names = commaList(files.slice(0, NAMES_SHOWN).map(({ name }) => name));
    // Five files with one reason give three names and a count of 2. Up to three files give zero or
    // less, and the names stand alone.
    const count = files.length - NAMES_SHOWN;
    return `${reason} (${count > 0 ? t('{names} and {count} more', { names, count }) : names})`;
  });
  const head = tCount(
    failed.length,
    "{count} of {total} file wasn't added.",
    "{count} of {total} files weren't added.",
    { total },
  );
  return [head, ...groups].join(' ');
}
