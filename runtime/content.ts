/*
 * Answers page requests from folders that were registered by host. A request finds its host's
 * folder, has its path turned into a file inside it, and gets the whole file from memory with the
 * folder's headers. Failures come back as plain text answers with a status instead of being
 * thrown.
 */
import { readFile } from 'node:fs/promises';
import { resolveInside } from '#node/paths.ts';
import { contentType } from './content-type.ts';

export interface Answer {
  status: number;
  headers: Record<string, string>;
  body: Uint8Array<ArrayBuffer>;
}

const refusal = (status: number, text: string): Answer => ({
  status,
  headers: { 'content-type': 'text/plain' },
  body: new Uint8Array(Buffer.from(text)),
});
/**
 * The same object goes out each time, so callers must not change it.
 */
const NOTHING = refusal(404, 'Not found');
const FORBIDDEN = refusal(403, 'Forbidden');

/** The folders whose files pages read, by host. Each adapter brings the requests from addresses of its own kind. */
export function createContent() {
  const places = new Map<string, { folder: string; headers: Record<string, string> }>();
  return {
    // An address knows its host in small letters only.
    serve: (host: string, folder: string, headers: Record<string, string> = {}) =>
      void places.set(host.toLowerCase(), { folder, headers }),

    async answer(host: string, pathname: string): Promise<Answer> {
      const place = places.get(host);
      if (!place) return NOTHING;
      // The type comes last and so replaces a `content-type` among the folder's headers.
      const headers = { ...place.headers, 'content-type': contentType(pathname) };
      try {
        // `/` leaves an empty name and becomes `index.html`; a malformed escape such as `%zz`
        // throws and ends as a 404.
        const wanted = decodeURIComponent(pathname).replace(/^\/+/, '') || 'index.html';
        const path = await resolveInside(place.folder, wanted);
        return path ? { status: 200, headers, body: new Uint8Array(await readFile(path)) } : FORBIDDEN;
      } catch {
        return NOTHING;
      }
    },
  };
}

export type Content = ReturnType<typeof createContent>;
