/*
 * Fetches what the activity feed needs to explain its events for one game: the game's trigger
 * rules and commands, and the platform's gifts. These go to a lookup provider around the live
 * panel, which draws the feed.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { gameCommandOpts } from '#launcher/data/games.ts';
import { giftOpts, triggerMappingOpts } from '#launcher/data/mappings.ts';
import { ActivityLookupProvider } from '#launcher/features/activity/activity-lookup.tsx';
import { ActivityFeed, useFeedTimeFormat } from '#launcher/features/activity/feed.tsx';
import { LiveActivityPanel } from '#launcher/features/activity/live-activity-panel.tsx';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';

/** Stands for every list that hasn't arrived, so that the lookup isn't rebuilt meanwhile. */
const NONE: readonly never[] = [];

export function GameFeed({ game }: { game: CatalogGame }) {
  const { platform } = useLiveGame();
  const timeFormat = useFeedTimeFormat();
  const { data: rules = NONE } = useQuery(triggerMappingOpts.list(game.id));
  const { data: commands = NONE } = useQuery(gameCommandOpts.list(game.id));
  const { data: gifts = NONE } = useQuery(giftOpts.list(platform));
  // A rule without a platform counts as a TikTok rule. The memo keeps the same array between
  // renders while the rules and platform stay the same.
  const mappings = useMemo(
    () => rules.filter((rule) => (rule.platform ?? 'tiktok') === platform),
    [rules, platform],
  );
  // The comparison is by identity: a fetched but empty list is not `NONE`, so only rules that
  // haven't arrived give a null `gameId`.
  return (
    <ActivityLookupProvider
      gameId={rules === NONE ? null : game.id}
      mappings={mappings}
      commands={commands}
      gifts={gifts}
      isKeyboard={game.engine === 'keyboard'}
    >
      <LiveActivityPanel visible timeFormat={timeFormat} view={ActivityFeed} />
    </ActivityLookupProvider>
  );
}
