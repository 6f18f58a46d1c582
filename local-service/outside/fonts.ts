import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { fontSlug } from '#shared/web-fonts.ts';
import type { Page } from '../pages.ts';

const { resolve } = createRequire(import.meta.url);
const SHEET = /^[a-z0-9-]+\/\d{3}\.css$/;
const FONT_FILE = /^[a-z0-9-]+\/files\/[a-z0-9-]+\.woff2$/;

/** Fonts come from the packages that are installed; whatever is missing falls back in the page that asked. */
async function readPackaged(path: string, allowed: RegExp): Promise<Buffer | null> {
  try {
    return allowed.test(path) ? await readFile(resolve(`@fontsource/${path}`)) : null;
  } catch {
    return null;
  }
}

/** The package's own rules, which have a file for each script: viewers' names aren't all Latin. */
async function fontFaces(slug: string, weight: string): Promise<string> {
  const sheet = await readPackaged(`${slug}/${weight}.css`, SHEET);
  return (sheet?.toString() ?? '')
    .replace(/, url\([^)]+\) format\('woff'\)/g, '')
    .replace(/font-display:[^;]+/g, 'font-display: swap')
    .replaceAll('url(./files/', `url(./files/${slug}/`);
}

/** "bangers|oswald:400,700"; a family goes by its slug or by its name. */
async function styleSheet(families: string): Promise<string> {
  const faces = families.split('|').flatMap((spec) => {
    const [family = '', weights = '400'] = spec.split(':');
    return weights.split(',').map((weight) => fontFaces(fontSlug(family), weight));
  });
  return (await Promise.all(faces)).join('\n');
}

export const fontPages: readonly Page[] = [
  {
    at: 'GET /outside/fonts/css',
    answer: async ({ query }) => ({
      type: 'text/css; charset=utf-8',
      body: await styleSheet(query.get('family') ?? ''),
      shared: true,
    }),
  },
  {
    at: 'GET /outside/fonts/files/:slug/:file',
    async answer({ params: { slug, file } }) {
      const body = await readPackaged(`${slug}/files/${file}`, FONT_FILE);
      return body && { type: 'font/woff2', body, shared: true };
    },
  },
];
