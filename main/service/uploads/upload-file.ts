import { openAsBlob } from 'node:fs';
import { basename } from 'node:path';
import type { ApiResult } from '#shared/result.ts';
import { fileSize, fileUnreadable } from './pick-file.ts';
import type { UploadClient } from './upload-client.ts';

type Uploads = Pick<UploadClient, 'upload'>;

interface Options {
  type: string;
  /** Parts of the form that follow the file. */
  fields?: Readonly<Record<string, string>>;
}

/** Sends a file as form data. Whether it is streamed or buffered is up to the runtime. */
export async function uploadFile<T>(
  uploads: Uploads,
  to: string,
  file: string,
  { type, fields = {} }: Options,
): Promise<ApiResult<T>> {
  const content = await openAsBlob(file, { type }).catch(() => null);
  if (!content) return fileUnreadable();
  const form = new FormData();
  form.append('file', content, basename(file));
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  const answer = await uploads.upload<T>(to, form);
  // A file that is deleted during the upload looks like a network error.
  const isGone = !answer.ok && answer.code === 'NETWORK_ERROR' && (await fileSize(file)) === null;
  return isGone ? fileUnreadable() : answer;
}
