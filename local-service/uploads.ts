/*
 * Stores uploaded pictures and sounds in a folder beside the state, each under a random id. `take`
 * checks the form's file against an `UploadKind` and returns a record whose path contains the id;
 * `remove` reads the id back out of such a path. The media type isn't stored with the file, so
 * `read` works it out again from the bytes.
 */
import { randomUUID } from 'node:crypto';
import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import { refuse } from './errors.ts';
import { mediaTypeOf } from './media-type.ts';

export const MEBIBYTE = 1024 * 1024;

export interface UploadKind {
  /** "image" or "audio". */
  type: string;
  /**
   * In bytes, and inclusive: a file of exactly 20 * 1024 * 1024 bytes still passes.
   */
  limit: number;
  wrongType: string;
}
export const PICTURE: UploadKind = {
  type: 'image',
  limit: 20 * MEBIBYTE,
  wrongType: 'Use a PNG, JPEG, GIF or WebP picture.',
};
export const SOUND: UploadKind = {
  type: 'audio',
  limit: 20 * MEBIBYTE,
  wrongType: 'Use an MP3, WAV, OGG or WebM file.',
};

export interface Upload {
  id: string;
  /** Below the service's address, which may be another one next time. */
  path: string;
  name: string;
  type: string;
  size: number;
}

/** The files that streamers sent, beside the state. */
export class Uploads {
  private readonly folder: string;

  constructor(stateFolder: string) {
    this.folder = join(stateFolder, 'uploads');
  }

  /** Keeps the form's file, when it is what it should be. */
  async take(form: FormData, { type: wanted, limit, wrongType }: UploadKind): Promise<Upload> {
    const file = form.get('file');
    // A missing field gives null and a plain text field a string; both end here.
    if (!(file instanceof File)) return refuse('VALIDATION_ERROR', 'There is no file.');
    // Checked before the content is read, so that a file over the limit isn't copied into a
    // buffer.
    if (file.size > limit) refuse('FILE_TOO_LARGE', `File must be under ${limit / MEBIBYTE} MB.`);
    const bytes = Buffer.from(await file.arrayBuffer());
    const type = mediaTypeOf(bytes);
    // The type comes from the content, not from the file's name or the browser's claim.
    // Unrecognised bytes are refused too.
    if (!type?.startsWith(`${wanted}/`)) return refuse('INVALID_TYPE', wrongType);
    const id = randomUUID();
    await writeFileAtomic(join(this.folder, id), bytes);
    const name = file.name.slice(0, 200) || wanted;
    return { id, path: `/files/${id}/${encodeURIComponent(name)}`, name, type, size: bytes.length };
  }

  async read(id: string): Promise<{ bytes: Buffer; type: string } | null> {
    const bytes = await readFile(join(this.folder, id)).catch(() => null);
    return bytes && { bytes, type: mediaTypeOf(bytes) ?? 'application/octet-stream' };
  }

  /** Seeded files have another place, and stay. */
  async remove(path: string): Promise<void> {
    const id = /^\/files\/([A-Za-z0-9-]+)\//.exec(path)?.[1];
    // The pattern admits neither dots nor slashes, so the id names an entry directly in the
    // folder. With `force`, a file that is already gone is no error.
    if (id) await rm(join(this.folder, id), { force: true });
  }
}
