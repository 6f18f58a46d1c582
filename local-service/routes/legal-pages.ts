/*
 * Serves the terms and the privacy policy as HTML pages made from the constant texts here. Each
 * document is listed once and becomes two pages, one per spelling of its path. textPage puts the
 * title and paragraphs into the markup as they are, so they must already be valid HTML.
 */
import type { Page } from '../pages.ts';

/** A page with nothing but text. */
export const textPage = (title: string, paragraphs: readonly string[]) => `<!doctype html>
<html lang="en"><meta charset="utf-8"><title>${title}</title>
<style>body{margin:0;background:#0c0d0f;color:#b4b7be;font:16px/1.7 system-ui,sans-serif}main{max-width:640px;margin:0 auto;padding:72px 24px}h1{color:#f3f4f6;font-size:34px;letter-spacing:-.02em}</style>
<main><h1>${title}</h1>${paragraphs.map((text) => `<p>${text}</p>`).join('')}</main></html>`;

const TERMS = [
  'Kelvori connects your live stream with your games. You use it at your own risk and for your own streams.',
  'Your viewers’ gifts are an agreement between them and their platform. Kelvori only reacts to them.',
  'Play fair: don’t use Kelvori to disturb other people’s games.',
];
const PRIVACY = [
  'This service runs on your own computer. What you save here stays in a file beside the application.',
  'The names of viewers are used to show their events and aren’t kept after the stream.',
];

/**
 * 'terms' gives 'GET /terms' and 'GET /terms/', so both addresses work without a redirect.
 */
export const legalPages: readonly Page[] = [
  ['terms', 'Terms of service', TERMS] as const,
  ['privacy', 'Privacy policy', PRIVACY] as const,
].flatMap(([path, title, paragraphs]) =>
  [`GET /${path}`, `GET /${path}/`].map((at) => ({
    at,
    answer: () => ({ type: 'text/html; charset=utf-8', body: textPage(title, paragraphs), shared: true }),
  })),
);
