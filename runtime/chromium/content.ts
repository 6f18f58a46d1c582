/*
 * Answers requests for addresses under a private https suffix with files from registered folders.
 * `serve` ties a host to a folder and extra headers; `answer` finds that entry again by the host
 * in the address and reads the file whole. An unknown host, a refused path and a failed read all
 * give the same 404.
 */
import { readFile } from 'node:fs/promises';
import { resolveInside } from '#node/paths.ts';
import { contentType } from '../content-type.ts';

export interface Answer {
  status: number;
  headers: Record<string, string>;
  body: Uint8Array;
}

const SUFFIX = '.kelvori.internal';
export const CONTENT_PATTERN = `https://*${SUFFIX}/*`;
const NOTHING: Answer = {
  status: 404,
  headers: { 'content-type': 'text/plain' },
  body: Buffer.from('Not found'),
};

export const contentUrl = (host: string, path: string): string =>
  new URL(path, `https://${host}${SUFFIX}/`).href;
export const isContentUrl = (url: string): boolean =>
  url.startsWith('https://') && new URL(url).hostname.endsWith(SUFFIX);

/** The folders that pages read through content addresses; a browser can't be taught a scheme of its own. */
export function createContent() {
  const places = new Map<string, { folder: string; headers: Record<string, string> }>();
  return {
    serve: (host: string, folder: string, headers: Record<string, string> = {}) =>
      void places.set(host, { folder, headers }),

    async answer(url: string): Promise<Answer> {
      const { hostname, pathname } = new URL(url);
      // For `mods.kelvori.internal` the slice leaves `mods`. `URL` puts host names in lower case,
      // so `serve` has to be given them that way.
      const place = places.get(hostname.slice(0, -SUFFIX.length));
      if (!place) return NOTHING;
      const headers = { ...place.headers, 'content-type': contentType(pathname) };
      try {
        // `/a%20b.png` becomes `a b.png`, and a bare `/` becomes `index.html`. A malformed escape
        // makes the decoding throw, which ends in the 404 below.
        const path = await resolveInside(place.folder, decodeURIComponent(pathname).slice(1) || 'index.html');
        return path ? { status: 200, headers, body: await readFile(path) } : NOTHING;
      } catch {
        return NOTHING;
      }
    },
  };
}
