import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import type { CDPSession } from 'puppeteer-core';
import { resolveInside } from '#node/paths.ts';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
  '.wasm': 'application/wasm',
};

const SUFFIX = '.kelvori.internal';

export const contentUrl = (host: string, path: string): string =>
  new URL(path, `https://${host}${SUFFIX}/`).href;

/** Answers a page's requests for served content from the folders; a browser can't be taught a scheme of its own. */
export async function serveFolders(session: CDPSession, folders: ReadonlyMap<string, string>): Promise<void> {
  session.on('Fetch.requestPaused', async ({ requestId, request }) => {
    const { hostname, pathname } = new URL(request.url);
    const folder = folders.get(hostname.slice(0, -SUFFIX.length));
    const answer = async () => {
      try {
        const path =
          folder && (await resolveInside(folder, decodeURIComponent(pathname).slice(1) || 'index.html'));
        if (!path) return { responseCode: 404, responseHeaders: [] };
        const type = TYPES[extname(path)] ?? 'application/octet-stream';
        return {
          responseCode: 200,
          responseHeaders: [{ name: 'content-type', value: type }],
          body: (await readFile(path)).toString('base64'),
        };
      } catch {
        return { responseCode: 404, responseHeaders: [] };
      }
    };
    // The page may be gone by the time the file has been read.
    await session.send('Fetch.fulfillRequest', { requestId, ...(await answer()) }).catch(() => {});
  });
  await session.send('Fetch.enable', { patterns: [{ urlPattern: `https://*${SUFFIX}/*` }] });
}
