/*
 * Serves the built stream page: one HTML document for valid links, and the assets it loads. Both
 * go through the same reader, which answers null for whatever it can't serve.
 */
import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { findLink } from '../links.ts';
import type { Page, PageAnswer } from '../pages.ts';

/**
 * Also the list of what may be served: a file with another extension gets no answer.
 */
const TYPES = new Map([
  ['.html', 'text/html; charset=utf-8'],
  ['.js', 'text/javascript; charset=utf-8'],
  ['.css', 'text/css; charset=utf-8'],
  ['.svg', 'image/svg+xml'],
  ['.png', 'image/png'],
]);

async function builtFile(
  folder: string | undefined,
  path: string,
  cache: string,
): Promise<PageAnswer | null> {
  const type = TYPES.get(extname(path));
  if (!folder || !type) return null;
  // A file that can't be read counts as absent and doesn't throw.
  const body = await readFile(join(folder, path)).catch(() => null);
  return body && { type, body, headers: { 'cache-control': cache } };
}

/** One document for every link, and its code. The events come through `upgrade.ts`. */
export const streamPages = (folder?: string): Page[] => [
  {
    at: 'GET /stream/:page/:secret',
    // The link is looked up first, so an unknown secret gets no document. With no-store, the
    // browser asks again on each visit.
    answer: ({ service, params: { page = '', secret = '' } }) =>
      findLink(service, page, secret) && builtFile(folder, 'index.html', 'no-store'),
  },
  {
    at: 'GET /stream-page/assets/:file',
    // Their names change with their content.
    answer: ({ params }) => builtFile(folder, `assets/${params.file}`, 'max-age=31536000, immutable'),
  },
];
