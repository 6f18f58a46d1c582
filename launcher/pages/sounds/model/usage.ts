/*
 * Gathers what can play a sound and puts it into words. The hook reads soundboard, jumpscare and
 * webhook rules plus one list of event mappings for each library game, and merges them into one
 * memoised source. The caller narrows that source to a single sound, adds the uses on stream, and
 * hands the result to usageText for a one-line summary.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useQueries } from '@tanstack/react-query';
import { useMemo } from 'react';
import { triggerMappingOpts } from '#launcher/data/mappings.ts';
import { useJumpscareMappings, useSoundboardMappings } from '#launcher/data/sounds.ts';
import type { StreamSoundUses } from '#launcher/data/stream-sound-uses.ts';
import { useWebhookMappings } from '#launcher/data/webhooks.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import type { SoundUses } from '#launcher/features/pickers/sounds/sound-uses.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount } from '#launcher/kit/text.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import { dotted } from './words.ts';

/**
 * Kept outside the hook so that its reference stays the same; an inline function would make the
 * query library combine the results again on every render.
 */
const combine = <T>(reads: UseQueryResult<T>[]) => ({
  lists: reads.map(({ data }) => data),
  isFetching: reads.some(({ isFetching }) => isFetching),
  isError: reads.some(({ isError }) => isError),
});

/** Every rule that can play a sound, on every platform. Lists that are late or failed are left out. */
export function useUsageSource() {
  const soundboard = useSoundboardMappings().data;
  const jumpscares = useJumpscareMappings().data;
  const webhooks = useWebhookMappings();
  const { libraryGames } = useLiveGame();
  // The results come back in the order of libraryGames, which is what lets the memo below pair
  // them by index.
  const events = useQueries({ queries: libraryGames.map(({ id }) => triggerMappingOpts.list(id)), combine });
  // The caller recomputes the text of every sound when this object changes, so it must be rebuilt
  // only when one of its inputs does.
  const source = useMemo(
    () => ({
      soundboard,
      jumpscares,
      webhooks: webhooks.data,
      games: libraryGames.map(({ id, name }, at) => ({ gameId: id, name, mappings: events.lists[at] ?? [] })),
    }),
    [soundboard, jumpscares, webhooks.data, libraryGames, events.lists],
  );
  // Both flags cover the webhooks and the games' lists only; the soundboard and jumpscare reads do
  // not feed them.
  return {
    source,
    isChecking: webhooks.isFetching || events.isFetching,
    isIncomplete: webhooks.isError || events.isError,
  };
}

/** Null for a sound that nothing uses. */
export const usageText = (
  { soundboard, jumpscares, games, webhooks, prizes, overlays }: SoundUses & StreamSoundUses,
  t: Translate,
): string | null =>
  dotted(
    soundboard.length > 0 && t('Soundboard'),
    jumpscares.length > 0 && tCount(jumpscares.length, '{count} jumpscare', '{count} jumpscares'),
    ...games.map(({ name }) => name),
    webhooks > 0 && tCount(webhooks, '{count} webhook', '{count} webhooks'),
    ...prizes.map(({ kind }) => t(KIND_NAMES[kind])),
    overlays.length > 0 && tCount(overlays.length, '{count} overlay', '{count} overlays'),
  ) || null;
