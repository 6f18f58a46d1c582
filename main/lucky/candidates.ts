import type { LuckyCandidate, LuckyCatalog } from '#shared/lucky/eligibility.ts';
import {
  eligibleEntries,
  isLuckyCommandSensitive,
  isLuckyEngineSupported,
  luckyCatalog,
  resolveLuckyCommand,
} from '#shared/lucky/eligibility.ts';
import type { LuckyKind, LuckyLiveWidget } from '#shared/lucky/live-config.ts';
import type { LuckyPlayConfig } from '#shared/lucky/play-config.ts';
import { sanitizeLuckyPlayConfig } from '#shared/lucky/play-config.ts';
import type { LuckyEntry, LuckyProfile } from '#shared/lucky/records.ts';
import type { LuckyManualPlay, LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import type { Lucky } from './state.ts';
import { restingEntries } from './state.ts';

/** What a play picks from. */
export interface PlayContext {
  catalog: LuckyCatalog;
  eligible: LuckyCandidate[];
}

export const widgetOf = ({ host }: Lucky, { kind, manual }: LuckyQueueItem): LuckyLiveWidget | null =>
  host.getWidget(kind) ?? manual?.widget ?? null;

export function playConfig(lucky: Lucky, item: LuckyQueueItem): LuckyPlayConfig {
  const { kind } = item;
  const own = lucky.kinds[kind];
  const widget = widgetOf(lucky, item);
  if (!widget && !own.warnedNoWidget) {
    lucky.host.log('warn', 'Vizar: no widget for this kind; using default play settings', { kind });
  }
  own.warnedNoWidget = !widget;
  return sanitizeLuckyPlayConfig(widget?.playConfig);
}

export const isTriggerGone = ({ host }: Lucky, { kind, triggerId }: LuckyQueueItem): boolean =>
  triggerId !== null && !host.isTriggerActive(kind, triggerId);

export const entryLabel = ({ entry, command }: LuckyCandidate): string => entry.label || command?.name || '';

/** The streamer gave it no name of its own. */
export const hasCatalogueName = ({ entry, command }: Pick<LuckyCandidate, 'entry' | 'command'>): boolean =>
  command !== null && !entry.label;

const entriesOf = (profile: Pick<LuckyProfile, 'enabled' | 'entries'> | null): readonly LuckyEntry[] =>
  profile?.enabled ? profile.entries : [];

/** A play that nobody sees (`instant`) can win neither a harsh command nor a challenge. */
function eligibleFor(
  lucky: Lucky,
  kind: LuckyKind,
  { gameId, engine, byId, byCode }: LuckyCatalog,
  entries: readonly LuckyEntry[],
  instant: boolean,
): LuckyCandidate[] {
  const rests = restingEntries(lucky, kind).filter((rest) => rest.gameId === gameId);
  return eligibleEntries(entries, {
    resolveCommand: (entry) => resolveLuckyCommand(entry, byId, byCode),
    isCoolingDown: ({ id }) => rests.some(({ entryId }) => entryId === id),
    allowCommand: (command) =>
      isLuckyEngineSupported(engine) && !(instant && isLuckyCommandSensitive(command)),
    includeChallenges: !instant,
  });
}

/** For a viewer's play. Null while no game is live. */
export function liveContext(lucky: Lucky, kind: LuckyKind, { instant = false } = {}): PlayContext | null {
  const catalog = lucky.host.getLiveCatalog();
  if (!catalog) return null;
  const entries = entriesOf(lucky.host.getProfile(kind, catalog.gameId));
  return { catalog, eligible: eligibleFor(lucky, kind, catalog, entries, instant) };
}

/** For the streamer's play. On the live game the session's commands and entries are as a rule the newer ones. */
export function manualContext(lucky: Lucky, kind: LuckyKind, manual: LuckyManualPlay): PlayContext {
  const { mode, gameId, engine, commands } = manual;
  const live = mode === 'live' ? lucky.host : null;
  const liveCatalog = live?.getLiveCatalog();
  const catalog = liveCatalog?.gameId === gameId ? liveCatalog : luckyCatalog(gameId, engine, commands);
  const liveProfile = manual.isSessionStale ? null : live?.getProfile(kind, gameId);
  const entries = entriesOf(liveProfile ?? manual.profile);
  return { catalog, eligible: eligibleFor(lucky, kind, catalog, entries, false) };
}
