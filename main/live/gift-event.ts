import { activityLabel } from '#shared/live/activity-labels.ts';
import type { LiveGiftPayload, LiveSender, LiveUser } from '#shared/live/events.ts';
import { senderFromUser, viewerKey } from '#shared/live/events.ts';
import type { Live } from './live.ts';

/** One frame of a gift, with the catalogue's names and the units that are new. */
export interface NormalizedGiftEvent {
  /** As the platform sent it. */
  giftId: string | number;
  canonicalGiftId: string;
  giftName: string;
  /** For reports: null rather than a made-up name. */
  reportGiftName: string | null;
  /** The catalogue says that this gift never forms combos. */
  catalogAtomic: boolean;
  gifterName: string;
  sender: LiveSender;
  senderKey: string;
  user: LiveUser | null;
  /** Names the combo; absent for a single gift. */
  activityKey?: string;
  repeatCount: number;
  hasMultipleUnits: boolean;
  /** Units that were not counted before. */
  newUnits: number;
  isFirstUnit: boolean;
  endsStreak: boolean;
  /** Closes a combo and adds nothing. */
  isCleanupOnly: boolean;
  value: LiveGiftPayload['value'];
  giftImageUrl: string | null;
}

export function normalizeGiftEvent(live: Live, payload: LiveGiftPayload): NormalizedGiftEvent {
  const { config, session } = live;
  const { giftId, activityId, eventId, user } = payload;
  const platformId = String(giftId);
  const aliases = config?.aliases ?? {};
  const canonicalGiftId = (Object.hasOwn(aliases, platformId) && aliases[platformId]) || platformId;
  const gift = session.triggers.giftsById.get(canonicalGiftId);
  const reportGiftName = gift?.name || payload.giftName || null;
  const senderKey = viewerKey(user);
  const repeatCount = typeof payload.repeatCount === 'number' ? Math.max(1, payload.repeatCount) : 1;
  const endsStreak = payload.repeatEnd === true;
  const catalogAtomic = gift?.streakable === false;

  // Not the catalogue's id: what it calls the gift may change in the middle of a combo.
  const fallbackKey = `${senderKey}-${platformId}`;
  const isWhole = !activityId && !eventId && repeatCount === 1 && endsStreak;
  const isSingle = isWhole && !session.streaks.awaitsEnd(fallbackKey);
  const streak = isSingle
    ? { activityKey: undefined, newUnits: 1, isFirstUnit: true }
    : session.streaks.consume({
        fallbackKey,
        activityId,
        eventId,
        repeatCount,
        repeatEnd: endsStreak,
        atomic: catalogAtomic,
      });

  return {
    giftId,
    canonicalGiftId,
    giftName: reportGiftName ?? `Gift #${platformId}`,
    reportGiftName,
    catalogAtomic,
    gifterName: user?.handle || user?.displayName || 'Unknown',
    sender: senderFromUser(user),
    senderKey,
    user,
    ...streak,
    repeatCount,
    hasMultipleUnits: repeatCount > 1,
    endsStreak,
    isCleanupOnly: streak.newUnits === 0 && endsStreak,
    value: payload.value ?? { amount: 0, unit: 'none' },
    giftImageUrl: payload.giftImageUrl ?? null,
  };
}

export const getGiftLabel = ({
  gifterName,
  giftName,
  activityKey,
  repeatCount,
}: NormalizedGiftEvent): string =>
  activityLabel.gift(gifterName, giftName, activityKey ? repeatCount : undefined);

/** A combo sounds once, unless its rule wants a sound for every unit. */
export const soundsForUnit = (
  { hasMultipleUnits, isFirstUnit }: NormalizedGiftEvent,
  { repeatSoundOnCombo }: { repeatSoundOnCombo?: boolean },
  unit: number,
): boolean => !hasMultipleUnits || repeatSoundOnCombo === true || (isFirstUnit && unit === 0);
