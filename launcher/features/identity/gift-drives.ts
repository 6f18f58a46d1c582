/*
 * Finds what a gift sets off across library games, sounds, jumpscares and webhooks.
 * useLibraryRules fills the query cache a few games at a time and reads it back; useGiftDrives
 * joins that with commands, uploads and game names. It returns a lookup that gives one entry per
 * matching rule, games first and webhooks last. The lookup is built again on each render, so its
 * answers grow as data arrives.
 */
import { useQueries, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { gameCommandOpts, useGames, useUserGames } from '#launcher/data/games.ts';
import { triggerMappingOpts } from '#launcher/data/mappings.ts';
import { mediaOpts } from '#launcher/data/media.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { jumpscareOpts, soundboardOpts } from '#launcher/data/sounds.ts';
import { useWebhookMappings } from '#launcher/data/webhooks.ts';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GiftChange } from '#shared/account/account.ts';
import { noticeWords } from '../rules/mapping-words.ts';
import type { GiftDrive } from '../rules/removal-notice/gift-row.tsx';

/**
 * Each worker loads a game's rules and commands side by side, so 3 workers mean up to 6 prefetches
 * at once.
 */
const GAMES_AT_A_TIME = 3;

interface Rule {
  trigger: string;
  giftId?: string | null;
  logicalGiftId?: string | null;
}

/**
 * An equal logical id settles it. Otherwise the rule's giftId is held against both ids of the
 * gift, so a rule with logical id 7 and gift id 51 still matches a gift with platform id 51 and
 * logical id 8. Missing or empty ids in a rule match nothing.
 */
const matches =
  ({ platformGiftId, logicalGiftId }: GiftChange) =>
  (rule: Rule): boolean =>
    rule.trigger === 'gift' &&
    (rule.logicalGiftId && rule.logicalGiftId === logicalGiftId
      ? true
      : Boolean(rule.giftId) && [platformGiftId, logicalGiftId].some((id) => id === rule.giftId));

/** Each library game's rules and commands. Fetched a few games at a time: a library can hold dozens. */
function useLibraryRules() {
  const { data: library } = useUserGames();
  useEffect(() => {
    // A copy, because the workers take games off it and the cached library must stay whole.
    const waiting = [...library];
    async function work() {
      // Taking the next game involves no await, so two workers can't get the same one.
      // prefetchQuery doesn't throw when a request fails, so one unreadable game doesn't end the
      // loop.
      for (let next = waiting.shift(); next; next = waiting.shift())
        await Promise.all([
          queryClient.prefetchQuery(triggerMappingOpts.list(next.gameId)),
          queryClient.prefetchQuery(gameCommandOpts.list(next.gameId)),
        ]);
    }
    for (let worker = 0; worker < GAMES_AT_A_TIME; worker++) void work();
    // Emptying the queue stops the workers when the library changes or the component goes.
    // Requests already under way still finish, but no further game is taken.
    return () => void waiting.splice(0);
  }, [library]);

  // With enabled set to false these only watch the cache and render again when a prefetch fills
  // it. If they fetched for themselves, the whole library would load at once and the limit above
  // would mean nothing.
  const rules = useQueries({
    queries: library.map(({ gameId }) => ({ ...triggerMappingOpts.list(gameId), enabled: false })),
  });
  const commands = useQueries({
    queries: library.map(({ gameId }) => ({ ...gameCommandOpts.list(gameId), enabled: false })),
  });
  // useQueries keeps the order of its queries, so the index ties each result to its game.
  return library.map(({ gameId }, index) => ({
    gameId,
    rules: rules[index]?.data ?? [],
    commands: commands[index]?.data ?? [],
  }));
}

/** All that a gift sets off. What hasn't arrived, or can't be read, adds nothing. */
export function useGiftDrives(): (gift: GiftChange) => GiftDrive[] {
  const t = useT();
  const tCatalog = useTCatalog();
  const { data: games } = useGames();
  const library = useLibraryRules();
  const { data: sounds = [] } = useQuery(soundboardOpts.mappings);
  const { data: uploads } = useQuery(mediaOpts.userAudio);
  const scares = useQuery(jumpscareOpts.mappings).data?.mappings ?? [];
  const { data: webhooks = [] } = useWebhookMappings();
  const uploadOf = (uploadId?: string | null) => uploads?.find(({ id }) => id === uploadId);

  return (gift) => {
    const isHit = matches(gift);
    const inGames = library.flatMap(({ gameId, rules, commands }) => {
      // The game list may lack this id or still be loading; then the id serves as the name and
      // there is no art.
      const game = games.find(({ id }) => id === gameId);
      return rules.filter(isHit).map((rule): GiftDrive => {
        const command = commands.find(({ id }) => id === rule.commandId);
        const what = noticeWords(rule, command, uploadOf(rule.audioUploadId), tCatalog) ?? t('Keyboard keys');
        return {
          id: rule.id,
          kind: 'game',
          gameId,
          where: game?.name ?? gameId,
          art: (game && squareArt(game)) || null,
          what,
        };
      });
    });
    const drive = (id: string, kind: GiftDrive['kind'], where: string, what: string) => ({
      id,
      kind,
      where,
      what,
      art: null,
    });
    return [
      ...inGames,
      ...sounds
        .filter(isHit)
        .map(({ id, audioUploadId }) =>
          drive(id, 'sound', t('Soundboard'), uploadOf(audioUploadId)?.originalName ?? t('Sound')),
        ),
      ...scares.filter(isHit).map(({ id }) => drive(id, 'jumpscare', t('Jumpscares'), t('Jumpscare'))),
      ...webhooks
        .filter(isHit)
        .map(({ id, name }) => drive(id, 'webhook', t('Webhooks'), name || t('Webhook'))),
    ];
  };
}
