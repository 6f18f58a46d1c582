/*
 * Turns plain facts about a widget into an ordered list of short status texts, each with a tone.
 * Every id has its own function in `CHIPS`, which returns a chip or null when there is nothing to
 * say. `luckyReadiness` walks `ORDER`, calls each function with the same facts and adds the id to
 * what comes back. Nothing here reads a clock or the locale; both arrive in the facts.
 */
import { platformLabel } from '#launcher/data/live.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { LuckyPauseReason, LuckyQueueState } from '#shared/lucky/queue-state.ts';
import type { LuckyWidgetSource } from '#shared/lucky/records.ts';

export interface LuckyReadinessItem {
  id: 'off' | 'live' | 'config' | 'profile' | 'triggers' | 'source' | 'paused';
  tone: 'ok' | 'warn' | 'info';
  text: string;
}

export interface Readiness {
  /** The picker's name, while it is off. */
  off: string | null;
  live: { gameId?: string; game?: { name: string } } | null;
  /** The game that plays would go to. `ready` counts the events that can win; null without a profile. */
  profile: { gameName: string | undefined; ready: number | null } | null;
  platform: LivePlatform;
  triggerCount: number;
  source: LuckyWidgetSource | undefined;
  queue: Pick<LuckyQueueState, 'configUnavailable' | 'pausedReason' | 'pausedUntil'>;
  locale: string;
  now: number;
}

/**
 * Must run from longest to shortest, because `relativeTime` takes the first unit that fits.
 */
const UNITS = [
  ['day', 86_400],
  ['hour', 3600],
  ['minute', 60],
] as const;

export function relativeTime(iso: string, locale: string, now: number): string {
  // Negative for the past, which `Intl.RelativeTimeFormat` words as "ago".
  const seconds = Math.round((Date.parse(iso) - now) / 1000);
  // An unreadable date is shown as it came; formatting NaN would throw.
  if (Number.isNaN(seconds)) return iso;
  // Under a minute no unit fits, so seconds are used. For 150 seconds ago, minutes fit: -150 / 60
  // is -2.5, which rounds to -2, "2 minutes ago".
  const [unit, size] = UNITS.find(([, length]) => Math.abs(seconds) >= length) ?? ['second', 1];
  return new Intl.RelativeTimeFormat(locale, { numeric: 'auto' }).format(Math.round(seconds / size), unit);
}

export const pauseText = (reason: LuckyPauseReason, t: Translate): string =>
  reason === 'mod_failing'
    ? t("Paused: the game isn't responding")
    : t('Paused: no events for the live game');

type Chip = Omit<LuckyReadinessItem, 'id'>;
const ok = (text: string): Chip => ({ tone: 'ok', text });
const warn = (text: string): Chip => ({ tone: 'warn', text });

/**
 * The `Record` type makes the compiler ask for a function for each id in `LuckyReadinessItem`.
 */
const CHIPS: Record<LuckyReadinessItem['id'], (facts: Readiness, t: Translate) => Chip | null> = {
  off: ({ off }, t) => (off ? warn(`${off} · ${t('Disabled')}`) : null),
  live({ live }, t) {
    if (!live) return { tone: 'info', text: t('Not live') };
    // Being live without a game is a warning, while not being live at all is only information.
    if (!live.gameId) return warn(t('Live without a game (open a game page to use Vizar)'));
    return ok(live.game ? t('Live on {game}', { game: live.game.name }) : t('Live'));
  },
  config: ({ queue }, t) =>
    queue.configUnavailable ? warn(t("Vizar settings didn't load. Retrying…")) : null,
  profile({ profile }, t) {
    if (!profile) return null;
    // The default name applies when the live game's id is known but its name isn't.
    const { gameName: game = t('the live game'), ready } = profile;
    // Null must be tested before the count, since 0 is falsy too and has its own message.
    if (ready === null) return warn(t('No profile for {game}', { game }));
    return ready
      ? ok(t('Events ready for {game}: {count}', { game, count: ready }))
      : warn(t('No events ready for {game}', { game }));
  },
  triggers(facts, t) {
    const platform = platformLabel(facts.platform);
    return facts.triggerCount
      ? ok(t('Triggers on {platform}: {count}', { platform, count: facts.triggerCount }))
      : warn(t('No triggers for {platform}', { platform }));
  },
  source({ source, locale, now }, t) {
    if (source?.connected) return ok(t('OBS source: connected'));
    // Covers both a missing source and one that has no last-seen time.
    if (!source?.lastSeenAt) return warn(t('OBS source: never connected'));
    return warn(t('OBS source: last seen {time}', { time: relativeTime(source.lastSeenAt, locale, now) }));
  },
  paused({ queue: { pausedReason, pausedUntil } }, t) {
    if (!pausedReason) return null;
    // `no_profile` has two readings: with an end time the events are only resting, without one
    // there are none for this game. The time is only tested for presence, not compared with `now`.
    const isResting = pausedReason === 'no_profile' && pausedUntil !== undefined;
    return warn(isResting ? t('Paused: harsh events are resting') : pauseText(pausedReason, t));
  },
};

/**
 * Sets the order on screen. An id left out here would compile but its chip would not appear.
 */
const ORDER = ['off', 'live', 'config', 'profile', 'triggers', 'source', 'paused'] as const;

export const luckyReadiness = (facts: Readiness, t: Translate): LuckyReadinessItem[] =>
  ORDER.flatMap((id) => {
    const chip = CHIPS[id](facts, t);
    return chip ? { id, ...chip } : [];
  });
