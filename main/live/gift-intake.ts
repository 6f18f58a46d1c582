import type { LiveGiftPayload, LiveSender, LiveUser } from '#shared/live/events.ts';
import { senderFromUser, viewerKey } from '#shared/live/events.ts';
import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import type { Live } from './live.ts';
import { executeMapping, repeatStaggered } from './mapping-execution.ts';
import { recordGiftStats } from './session-stats.ts';
import { livePlatform } from './status.ts';
import { emitDomainEvent } from './telemetry.ts';
import { matchGiftIndex, onPlatform } from './trigger-indexes.ts';

/** One frame of a gift, after the catalogue's names and the count of what is new. */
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

const DEBUG_TIKTOK_EVENTS = process.env.KVR_DEBUG_TIKTOK === '1';

export function normalizeGiftEvent(live: Live, payload: LiveGiftPayload): NormalizedGiftEvent {
  const { config } = live;
  const { giftId, activityId, eventId, user, value, giftImageUrl } = payload;
  const platformId = String(giftId);
  const aliases = config?.aliases ?? {};
  const canonicalGiftId = (Object.hasOwn(aliases, platformId) && aliases[platformId]) || platformId;
  const gift = config?.gifts.find(({ id }) => id === canonicalGiftId);
  const reportGiftName = gift?.name || payload.giftName || null;
  const senderKey = viewerKey(user);
  const repeatCount = Math.max(1, Number(payload.repeatCount) || 1);
  const endsStreak = payload.repeatEnd === true;
  const catalogAtomic = gift?.streakable === false;

  const isSingle = !activityId && !eventId && repeatCount === 1 && endsStreak;
  const streak = isSingle
    ? { activityKey: undefined, newUnits: 1, isFirstUnit: true }
    : live.session.streaks.consume({
        fallbackKey: `${senderKey}-${canonicalGiftId}`,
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
    value,
    giftImageUrl,
  };
}

export const getGiftLabel = ({
  gifterName,
  giftName,
  activityKey,
  repeatCount,
}: NormalizedGiftEvent): string => `${gifterName} sent ${giftName}${activityKey ? ` x${repeatCount}` : ''}`;

/** Every gift enters here. All that it sets off happens once for each unit, however often a frame arrives. */
export function handleGift(live: Live, payload: LiveGiftPayload): void {
  const { config, deps } = live;
  const { triggers } = live.session;
  if (!config) return;
  const gift = normalizeGiftEvent(live, payload);
  const mappings = matchGiftIndex(triggers.mappings.gifts, gift.canonicalGiftId);
  if (DEBUG_TIKTOK_EVENTS)
    deps.log('info', 'Live: Gift raw', { ...payload, ...gift, mappings: mappings.length });
  if (gift.isCleanupOnly) return;

  if (gift.newUnits > 0) reportResolution(live, gift, mappings);
  recordGiftStats(live, gift);
  if (gift.newUnits > 0) {
    deps.push('LIVE_EVENT_LOG', {
      trigger: 'gift',
      label: getGiftLabel(gift),
      timestamp: deps.clock.now(),
      coalesceKey: gift.activityKey,
    });
    const { giftName, gifterName, canonicalGiftId: giftId } = gift;
    if (live.sessionId) deps.reportGift(live.sessionId, { giftName, gifterName, giftId });
  }
  for (const mapping of mappings) fireForEachUnit(live, gift, mapping);
}

/** Rules run side by side; the units and repetitions of one rule follow each other. */
function fireForEachUnit(live: Live, gift: NormalizedGiftEvent, mapping: TriggerMapping): void {
  const repetitions = mapping.recurrence || 1;
  const label = getGiftLabel(gift);
  repeatStaggered(live, gift.newUnits * repetitions, (n) => {
    const unit = Math.floor(n / repetitions);
    const laterInCombo =
      gift.hasMultipleUnits && !mapping.repeatSoundOnCombo && !(gift.isFirstUnit && unit === 0);
    const skipAudio = n % repetitions > 0 || laterInCombo;
    executeMapping(live, mapping, label, gift.sender, { skipLog: true, skipAudio });
  });
}

/** Records whether a gift had a rule, and if not, why. */
function reportResolution(live: Live, gift: NormalizedGiftEvent, matched: readonly TriggerMapping[]): void {
  const { log, telemetry, clock } = live.deps;
  const emitter = { log, telemetry, now: clock.now() };
  const platform = livePlatform(live);
  emitDomainEvent(emitter, { kind: 'gift.received', platform, units: gift.newUnits });
  const mappings = liveMappingCount(live, matched);
  if (mappings > 0) return emitDomainEvent(emitter, { kind: 'mapping.resolved', platform, mappings });
  const reason = matched.length
    ? classifyDeadCommandMappings(live, matched)
    : classifyUnresolvedGift(giftMappingCandidates(live, gift.canonicalGiftId));
  emitDomainEvent(emitter, { kind: 'mapping.unresolved', platform, reason });
}

const commandOf = ({ session }: Live, { commandId }: TriggerMapping) =>
  commandId ? session.triggers.commandsById.get(commandId) : undefined;

/** How many of the matched rules can really do something in the game. */
export const liveMappingCount = (live: Live, matched: readonly TriggerMapping[]): number =>
  live.config?.engine === 'keyboard'
    ? matched.length
    : matched.filter((mapping) => commandOf(live, mapping)?.enabled).length;

export const classifyDeadCommandMappings = (live: Live, matched: readonly TriggerMapping[]) =>
  matched.some((mapping) => !commandOf(live, mapping)) ? 'command_missing' : 'command_disabled';

/** Rules of the platform that name this gift or any gift, switched on or not. */
export const giftMappingCandidates = (live: Live, giftId: string): TriggerMapping[] =>
  onPlatform(live.config?.mappings ?? [], livePlatform(live)).filter(
    (mapping) => mapping.trigger === 'gift' && (mapping.giftId ?? giftId) === giftId,
  );

const classifyUnresolvedGift = (candidates: readonly TriggerMapping[]) =>
  candidates.length ? 'disabled' : 'no_mapping';
