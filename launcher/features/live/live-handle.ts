import type { LivePlatform } from '#shared/live/platforms.ts';

const TIKTOK_HANDLE = /^[a-zA-Z0-9_.]{2,24}$/;

/** For a field that shows the at-sign itself. Many keyboards type it, and digits, in full width. */
export const withoutAtSign = (typed: string): string => typed.normalize('NFKC').replace(/^\s*@+/, '');

/** A username as the service wants it: without blanks around it, and without its at-sign. */
export const cleanHandle = (typed: string): string => withoutAtSign(typed).trim();

export function isValidHandle(platform: LivePlatform, typed: string): boolean {
  const handle = cleanHandle(typed);
  return platform === 'tiktok' ? TIKTOK_HANDLE.test(handle) : handle !== '' && !/\s/.test(handle);
}
