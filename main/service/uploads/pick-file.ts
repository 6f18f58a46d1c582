import { stat } from 'node:fs/promises';
import type { FileChoice } from '#runtime/runtime.ts';
import { AUDIO_MIME_TYPES, TICKET_IMAGE_TYPES } from '#shared/app/media-files.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { ApiResult, Failure } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { fillParams, textKey } from '#shared/text-key.ts';

/** Opens the system's file dialog. Resolves to an empty list when it is cancelled. */
export type ChooseFiles = (choice: FileChoice) => Promise<string[]>;

export const nothingPicked = (): Failure => fail('CANCELLED', 'No file selected.');
export const fileUnreadable = (): Failure => fail('FILE_UNREADABLE', APP_FAILURES.fileUnreadable);
export const fileTooLarge = (maxBytes: number): Failure =>
  fail('FILE_TOO_LARGE', fillParams(APP_FAILURES.fileTooLarge, { count: maxBytes / 1024 / 1024 }));

/** In bytes; null when there is no such file any more. */
export const fileSize = (path: string): Promise<number | null> =>
  stat(path).then(
    (found) => (found.isFile() ? found.size : null),
    () => null,
  );

export type FileKind = {
  title: string;
  /** What the dialog calls these files. */
  filter: string;
  types: Readonly<Record<string, string>>;
  /** The content type of a file with any other extension. */
  otherType: string;
};
export const IMAGES: FileKind = {
  title: textKey('Select Image'),
  filter: textKey('Images'),
  types: TICKET_IMAGE_TYPES,
  otherType: 'application/octet-stream',
};
export const SOUNDS: FileKind = {
  title: textKey('Select Audio File'),
  filter: textKey('Audio'),
  types: AUDIO_MIME_TYPES,
  otherType: 'audio/mpeg',
};

export const dialogFor = ({ title, filter, types }: FileKind): FileChoice => ({
  title,
  filters: [{ name: filter, extensions: Object.keys(types) }],
});

/** The path of one file that the streamer chose. */
export async function pickFile(
  chooseFiles: ChooseFiles,
  kind: FileKind,
  maxBytes: number,
): Promise<ApiResult<string>> {
  const [path] = await chooseFiles(dialogFor(kind));
  if (path === undefined) return nothingPicked();
  const size = await fileSize(path);
  if (size === null) return fileUnreadable();
  return size > maxBytes ? fileTooLarge(maxBytes) : ok(path);
}
