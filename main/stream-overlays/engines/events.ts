import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import { capText, safeMediaUrl } from '#shared/stream-overlays/clean.ts';
import { OVERLAY_NAME_MAX_LENGTH } from '#shared/stream-overlays/limits.ts';
import type { OverlayEventViewer, OverlayGiftEvent } from '../../live/feeds/overlay-engine.ts';

export const toOverlayViewer = ({ nickname, avatarUrl }: OverlayEventViewer): OverlayViewer => ({
  name: capText(nickname, OVERLAY_NAME_MAX_LENGTH) || 'Unknown',
  avatar: safeMediaUrl(avatarUrl),
});

/** Null for a viewer who can't be told from others. */
export function viewerKey({ id, nickname }: OverlayEventViewer): string | null {
  if (id?.trim()) return `id:${id.trim()}`;
  const name = nickname.trim().replace(/^@/, '').toLowerCase();
  return name && name !== 'unknown' ? `name:${name}` : null;
}

/** Coins are the platform's own unit: money doesn't add up with them, nor one currency with another. */
export const isInCoins = ({ unit, nativeUnit }: OverlayGiftEvent): boolean => unit === nativeUnit;

export const coinsOf = (gift: OverlayGiftEvent): number =>
  isInCoins(gift) ? Math.max(0, gift.units) * Math.max(0, gift.value) : 0;
