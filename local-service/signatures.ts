/*
 * Makes signatures that expire and can be checked without being stored: the end time travels in
 * front, and the HMAC covers it together with the text. Each instance draws its own key, so a
 * restart ends earlier signatures.
 */
import { createHmac, randomBytes } from 'node:crypto';
import type { Clock } from '#shared/clock.ts';
import { sameText } from './same-text.ts';

const HOUR_MS = 3_600_000;

export interface Signatures {
  /** Opens one thing for an hour. */
  sign(what: string): string;
  fits(signature: string, what: string): boolean;
}

export function createSignatures(clock: Clock): Signatures {
  const key = randomBytes(32);
  const digest = (what: string, until: string) =>
    createHmac('sha256', key).update(`${until} ${what}`).digest('base64url');
  return {
    sign(what) {
      const until = (clock.now() + HOUR_MS).toString(36);
      return `${until}.${digest(what, until)}`;
    },
    fits(signature, what) {
      const [until = '', given = ''] = signature.split('.');
      // An unreadable time parses to NaN, which is never greater than now.
      return Number.parseInt(until, 36) > clock.now() && sameText(given, digest(what, until));
    },
  };
}
