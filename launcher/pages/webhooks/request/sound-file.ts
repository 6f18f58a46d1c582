import { formatNumber } from '#launcher/kit/format.ts';
import type { Locale } from '#launcher/kit/text.ts';

const KILOBYTE = 1024;
const MEGABYTE = 1024 * KILOBYTE;

export function splitExt(name: string): { base: string; ext: string } {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? { base: name.slice(0, dot), ext: name.slice(dot) } : { base: name, ext: '' };
}

export function formatBytes(bytes: number, locale: Locale): string {
  if (bytes < KILOBYTE) return `${formatNumber(locale, bytes)} B`;
  if (bytes < MEGABYTE) return `${formatNumber(locale, Math.round(bytes / KILOBYTE))} KB`;
  return `${formatNumber(locale, Math.round((bytes / MEGABYTE) * 10) / 10)} MB`;
}
