/*
 * Loads what the page of one game needs in a single suspending call, then derives lookup maps and
 * the mappings of the chosen platform from it. Because the hook suspends, the code after the
 * queries can use each `data` without a loading case. The memos rebuild when a query delivers a
 * new array, so the maps keep their identity across other renders.
 */
import { useSuspenseQueries } from '@tanstack/react-query';
import { useMemo } from 'react';
import { gameCommandOpts, gameOpts } from '#launcher/data/games.ts';
import { giftOpts, triggerMappingOpts } from '#launcher/data/mappings.ts';
import { mediaOpts } from '#launcher/data/media.ts';
import { useDescribeNoticeMapping } from '#launcher/features/rules/mapping-words.ts';

import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';

/**
 * If two items share an id, the later one wins.
 */
const byId = <T extends { id: string }>(items: readonly T[]): ReadonlyMap<string, T> =>
  new Map(items.map((item) => [item.id, item]));

/** The service's data for one game. Suspends until it has loaded. */
export function useGamePageData(game: CatalogGame, platform: LivePlatform) {
  // In parallel: six separate suspense queries would form a waterfall.
  const [games, commandList, platformGifts, everyGift, audio, rules] = useSuspenseQueries({
    queries: [
      gameOpts.list,
      gameCommandOpts.list(game.id),
      giftOpts.list(platform),
      giftOpts.list(),
      mediaOpts.userAudio,
      triggerMappingOpts.list(game.id),
    ],
  });
  const commands = commandList.data;
  const gifts = platformGifts.data;
  const audioUploads = audio.data;
  const mappings = rules.data;

  // A mapping without a platform counts as TikTok: it shows when `platform` is 'tiktok' and is
  // hidden for the others.
  const visibleMappings = useMemo(
    () => mappings.filter((mapping) => (mapping.platform ?? 'tiktok') === platform),
    [mappings, platform],
  );
  const giftsById = useMemo(() => byId(gifts), [gifts]);
  const commandsById = useMemo(() => byId(commands), [commands]);
  const audioUploadsById = useMemo(() => byId(audioUploads), [audioUploads]);

  // Gets all mappings of the game, not just those visible for the platform.
  const describeNoticeMapping = useDescribeNoticeMapping(mappings, commandsById, audioUploadsById);

  return {
    /** The catalogue's current copy; the page may have been open for hours. */
    liveGame: games.data.find(({ id }) => id === game.id) ?? game,
    commands,
    gifts,
    allGifts: everyGift.data,
    audioUploads,
    mappings,
    visibleMappings,
    giftsById,
    commandsById,
    audioUploadsById,
    describeNoticeMapping,
  };
}
