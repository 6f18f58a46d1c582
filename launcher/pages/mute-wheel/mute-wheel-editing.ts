import { formatTenths } from '#launcher/kit/format.ts';
import { t } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';

/** Each segment's chance in percent, with one decimal. */
export function segmentOdds(segments: readonly { weight: number }[]): number[] {
  const total = segments.reduce((sum, { weight }) => sum + Math.max(0, weight), 0);
  return segments.map(({ weight }) => (weight > 0 ? Math.round((weight / total) * 1000) / 10 : 0));
}

export function formatOdds(percent: number): string {
  if (percent > 0 && percent < 1) return t('{value}%', { value: '<1' });
  return t('{value}%', { value: Number.isInteger(percent) ? Math.max(0, percent) : formatTenths(percent) });
}

export const platformTriggers = <T extends { platform: LivePlatform }>(
  triggers: readonly T[],
  platform: LivePlatform,
): T[] => triggers.filter((trigger) => trigger.platform === platform);

/** A place outside the list moves nothing. */
export function moveItem<T>(list: readonly T[], index: number, delta: number): T[] {
  const moved = [...list];
  const target = index + delta;
  if (target >= 0 && target < list.length) moved.splice(target, 0, ...moved.splice(index, 1));
  return moved;
}
