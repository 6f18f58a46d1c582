import { isSecureAddress } from '../secure-address.ts';
import { LUCKY_PLAY_CAPS } from './play-message.ts';

export const LUCKY_COMMAND_ART_PATH =
  /^\/banner-overlays\/commands\/(?!.*\.\.)[a-z0-9][a-z0-9/_.-]*\.(png|webp)$/;

/** Nothing that could end an attribute or a CSS string. */
const PLAIN_ADDRESS = /^https?:\/\/[^\s"'<>\\\p{Cc}]+$/iu;

const trimmed = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

export function sanitizeLuckyHttpsUrl(value: unknown): string | null {
  const url = trimmed(value);
  return url.length <= LUCKY_PLAY_CAPS.url && PLAIN_ADDRESS.test(url) && isSecureAddress(url) ? url : null;
}

export function sanitizeLuckyImageUrl(value: unknown): string | null {
  const path = trimmed(value);
  return LUCKY_COMMAND_ART_PATH.test(path) ? path : sanitizeLuckyHttpsUrl(value);
}
