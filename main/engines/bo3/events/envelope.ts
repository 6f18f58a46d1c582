import type { BlackOps3Event } from './event.ts';

const BLACK_OPS_3_VIEWER_MAX_LENGTH = 24;
export const MAX_SEQUENCE = 2_147_483_647;

/** The game's configuration files hold a few characters only; names that can't be told in them are left out. */
export function sanitizeBlackOps3Viewer(raw: string | undefined): string {
  const name = raw?.trim() ?? '';
  // A brace: a placeholder that was never filled.
  if (name.toLowerCase() === 'hidden' || name.includes('{')) return '';
  return name
    .normalize('NFKD')
    .replace(/\p{Mn}/gu, '')
    .replace(/[^A-Za-z0-9 _.@-]+/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, BLACK_OPS_3_VIEWER_MAX_LENGTH)
    .trim();
}

/** One event as the mod reads it. */
export function serializeBlackOps3Envelope(
  sequence: number,
  { command, target, values, viewer }: BlackOps3Event,
): string {
  if (!Number.isSafeInteger(sequence) || sequence < 1 || sequence > MAX_SEQUENCE) {
    throw new Error('Black Ops III event sequence is outside the supported range.');
  }
  return [sequence, command, target, ...values, sanitizeBlackOps3Viewer(viewer)].join('|');
}
