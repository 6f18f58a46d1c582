/*
 * Sends telemetry for a gift event that brings new units: first that it was received, then whether
 * a rule can act on it. The matched rules are counted by what their commands can do. If none
 * counts, a second look at those rules, or at the whole configured list when nothing matched,
 * gives the reason.
 */
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { GiftArrival } from './gift-intake.ts';
import type { Live } from './live.ts';
import { livePlatform } from './status.ts';
import { emitDomainEvent } from './telemetry.ts';
import { onPlatform } from './trigger-indexes.ts';

/** Records whether a gift had a rule, and if not, why. */
export function reportResolution(
  live: Live,
  { newUnits: units, canonicalGiftId, mappings }: GiftArrival,
): void {
  if (units === 0) return;
  const { log, telemetry, clock } = live.deps;
  // Both events of one gift share this emitter and therefore the same time.
  const emitter = { log, telemetry, now: clock.now() };
  const platform = livePlatform(live);
  emitDomainEvent(emitter, { kind: 'gift.received', platform, units });
  const count = liveMappingCount(live, mappings);
  if (count > 0) return emitDomainEvent(emitter, { kind: 'mapping.resolved', platform, mappings: count });
  const reason = mappings.length
    ? classifyDeadCommandMappings(live, mappings)
    : classifyUnresolvedGift(giftMappingCandidates(live, canonicalGiftId));
  emitDomainEvent(emitter, { kind: 'mapping.unresolved', platform, reason });
}

const commandOf = ({ session }: Live, { commandId }: TriggerMapping) =>
  commandId ? session.triggers.commandsById.get(commandId) : undefined;

/** How many of the matched rules can really do something in the game. */
const liveMappingCount = (live: Live, matched: readonly TriggerMapping[]): number =>
  live.config?.engine === 'keyboard'
    ? matched.length
    : matched.filter((mapping) => commandOf(live, mapping)?.enabled).length;

/**
 * One missing command outweighs those that are switched off: with one rule of each kind the answer
 * is 'command_missing'. A rule without a commandId counts as missing too.
 */
const classifyDeadCommandMappings = (live: Live, matched: readonly TriggerMapping[]) =>
  matched.some((mapping) => !commandOf(live, mapping)) ? 'command_missing' : 'command_disabled';

/** Rules of the platform that name this gift or any gift, switched on or not. */
const giftMappingCandidates = (live: Live, giftId: string): TriggerMapping[] =>
  onPlatform(live.config?.mappings ?? [], livePlatform(live)).filter(
    (mapping) => mapping.trigger === 'gift' && (mapping.giftId ?? giftId) === giftId,
  );

/**
 * Candidates were not matched at intake although they fit the gift, hence 'disabled'.
 */
const classifyUnresolvedGift = (candidates: readonly TriggerMapping[]) =>
  candidates.length ? 'disabled' : 'no_mapping';
