/*
 * Gathers the facts behind the readiness chips and draws the chips that `luckyReadiness` returns.
 * The facts come from props (live target, stored profiles, triggers, widget) and from hooks
 * (platform, queue state, locale, clock). All wording and tones, apart from the mapping to `Pill`
 * tones, are decided in `luckyReadiness`, which stays free of hooks and can be tested with plain
 * values.
 */
import { useActivePlatform } from '#launcher/data/live.ts';
import { enabledTriggers } from '#launcher/data/lucky.ts';
import { useLuckyQueueState } from '#launcher/data/lucky-queue.ts';
import { Pill } from '#launcher/kit/pill.tsx';
import { useNow } from '#launcher/kit/running-clock.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LuckyCatalog } from '#shared/lucky/eligibility.ts';
import type { LuckyKind, LuckyTrigger } from '#shared/lucky/live-config.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import type { LuckyProfile, LuckyWidget } from '#shared/lucky/records.ts';
import { candidatesOf } from '../events/entries.ts';
import { useCatalog } from '../events/use-catalog.ts';
import type { LiveTarget } from '../use-games.ts';
import styles from './header.module.css';
import { luckyReadiness } from './readiness.ts';

interface Props {
  kind: LuckyKind;
  live: LiveTarget | null;
  pageGame: CatalogGame | undefined;
  profiles: readonly LuckyProfile[];
  triggers: readonly LuckyTrigger[];
  widget: LuckyWidget | null;
}

function luckyReadyCount({ enabled, entries }: LuckyProfile, catalog: LuckyCatalog | null): number {
  // A disabled profile counts as 0, which is not the same as having no profile: the caller passes
  // null for that, and the chip reads differently.
  if (!enabled) return 0;
  // Until the commands are read, each is taken to exist.
  return (
    catalog ? candidatesOf(entries, catalog) : entries.filter((entry) => entry.enabled && entry.weight > 0)
  ).length;
}

/** What is stored, not what is being edited; while live, for the live game. */
export function LuckyReadiness({ kind, live, pageGame, profiles, triggers, widget }: Props) {
  const t = useT();
  const source = widget?.source;
  const platform = useActivePlatform();
  // A live session without a game id falls back to the page's game. With a live id but no `game`,
  // the name is undefined, no commands are read, and the count rests on enabled entries with a
  // positive weight.
  const { gameId, game } = live?.gameId ? live : { gameId: pageGame?.id, game: pageGame };
  const { catalog } = useCatalog(game);
  const stored = profiles.find((profile) => profile.gameId === gameId);
  // Hooks are called inside this argument, so it must be built on every render and can't move
  // behind a condition. `useNow` gets true only when a disconnected source has a last-seen time,
  // the one case where the text depends on the clock.
  const items = luckyReadiness(
    {
      off: widget?.enabled ? null : t(KIND_NAMES[kind]),
      live,
      profile: gameId
        ? { gameName: game?.name, ready: stored ? luckyReadyCount(stored, catalog) : null }
        : null,
      platform,
      triggerCount: enabledTriggers(triggers, platform).length,
      source,
      queue: useLuckyQueueState(kind),
      locale: useLocale(),
      now: useNow(Boolean(source?.lastSeenAt && !source.connected)),
    },
    t,
  );
  // `Pill` gets "off" in place of "info"; the other tones pass through unchanged.
  return (
    <ul className={styles.chips} aria-label={t('Readiness')}>
      {items.map(({ id, tone, text }) => (
        <li key={id} data-id={id}>
          <Pill tone={tone === 'info' ? 'off' : tone}>{text}</Pill>
        </li>
      ))}
    </ul>
  );
}
