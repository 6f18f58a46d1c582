import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import type { Page } from '../pages.ts';

const { resolve } = createRequire(import.meta.url);
const SLUG = /^[a-z0-9-]+$/;

/** Fonts come from the packages that are installed; whatever is missing falls back in the page that asked. */
function fontFile(slug: string, weight: string): string | null {
  if (!SLUG.test(slug) || !/^\d{3}$/.test(weight)) return null;
  try {
    return resolve(`@fontsource/${slug}/files/${slug}-latin-${weight}-normal.woff2`);
  } catch {
    return null;
  }
}

const titleOf = (slug: string) =>
  slug.replace(/(^|-)(\w)/g, (_, gap, letter) => (gap && ' ') + letter.toUpperCase());

/** "bangers:400|oswald:400,700" */
function styleSheet(origin: string, families: string): string {
  const wanted = families.split('|').flatMap((family) => {
    const [slug = '', weights = '400'] = family.split(':');
    return weights.split(',').map((weight) => ({ slug, weight }));
  });
  return wanted
    .filter(({ slug, weight }) => fontFile(slug, weight))
    .map(
      ({ slug, weight }) =>
        `@font-face{font-family:'${titleOf(slug)}';font-weight:${weight};font-display:swap;src:url(${origin}/outside/fonts/files/${slug}/${weight}.woff2) format('woff2')}`,
    )
    .join('\n');
}

export const fontPages: readonly Page[] = [
  {
    at: 'GET /outside/fonts/css',
    answer: ({ service, query }) => ({
      type: 'text/css; charset=utf-8',
      body: styleSheet(service.origin, query.get('family') ?? ''),
      shared: true,
    }),
  },
  {
    at: 'GET /outside/fonts/files/:slug/:file',
    async answer({ params }) {
      const path = fontFile(params.slug ?? '', (params.file ?? '').replace(/\.woff2$/, ''));
      return path ? { type: 'font/woff2', body: await readFile(path), shared: true } : null;
    },
  },
];
