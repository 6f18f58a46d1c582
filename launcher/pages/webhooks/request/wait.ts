import { formatNumber } from '#launcher/kit/format.ts';
import type { Locale, Translate } from '#launcher/kit/text.ts';
import { WEBHOOK_MAPPING_LIMITS } from '#shared/rules/effects.ts';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;

const MAX_WAIT_MS = WEBHOOK_MAPPING_LIMITS.cooldownMs.max;
const WAIT_STEPS = [
  ...[0, 0.5, 1, 2, 3, 5, 10, 15, 30].map((n) => n * SECOND),
  ...[1, 2, 5, 10, 15, 30].map((n) => n * MINUTE),
  ...[1, 2, 6, 12, 24].map((n) => n * HOUR),
];

export const stepWait = (ms: number, direction: 1 | -1): number =>
  direction > 0
    ? (WAIT_STEPS.find((step) => step > ms) ?? MAX_WAIT_MS)
    : (WAIT_STEPS.findLast((step) => step < ms) ?? 0);

const clampWait = (ms: number): number =>
  Number.isFinite(ms) ? Math.min(MAX_WAIT_MS, Math.max(0, Math.round(ms))) : 0;

/** Rounds before it picks the units, so that nothing reads "1 min 60 s". */
export function formatWait(ms: number, t: Translate, locale: Locale): string {
  const s = (n: number) => t('{n} s', { n: formatNumber(locale, n) });
  const min = (n: number) => t('{n} min', { n });
  const h = (n: number) => t('{n} h', { n });
  const inSixties = (total: number, whole: typeof s, rest: typeof s) =>
    total % 60 ? `${whole(Math.floor(total / 60))} ${rest(total % 60)}` : whole(total / 60);

  const tenths = Math.round(ms / 100);
  if (tenths < 600) return s(tenths / 10);
  const seconds = Math.round(ms / SECOND);
  return seconds < 3600 ? inSixties(seconds, min, s) : inSixties(Math.round(ms / MINUTE), h, min);
}

const TYPED_WAIT = /^\s*(\d+(?:[.,]\d+)?)\s*(?:s|secs?|seconds?|(m|mins?|minutes?)|(h|hrs?|hours?))?\s*$/i;

/** Seconds unless a unit follows; null when it is no wait. */
export function parseWait(text: string): number | null {
  const [, number, minutes, hours] = TYPED_WAIT.exec(text.normalize('NFKC')) ?? [];
  if (!number) return null;
  const unit = hours ? HOUR : minutes ? MINUTE : SECOND;
  return clampWait(Number(number.replace(',', '.')) * unit);
}
