/*
 * Keeps an account's trigger mappings through the shared list routes, and adds one route that
 * reorders them. A rule's place in account.mappings is its order, with all games and platforms in
 * one array.
 */
import { z } from 'zod';
import { livePlatformSchema } from '#shared/live/platform-schema.ts';
import { withPoolHead } from '#shared/rules/event-pool.ts';
import {
  triggerMappingCreateSchema,
  triggerMappingUpdateSchema,
} from '#shared/rules/trigger-mapping-schema.ts';
import { changed } from '../merge.ts';
import { completeMapping, reorder } from '../rules.ts';
import { crud } from './crud.ts';
import { signedIn } from './route.ts';

export const mappingRoutes = [
  ...crud('/user-trigger-mappings', {
    names: ['mappings', 'mapping'],
    create: triggerMappingCreateSchema,
    update: triggerMappingUpdateSchema,
    records: ({ account }) => account.mappings,
    lists: (rule, query) => !query.has('gameId') || rule.gameId === query.get('gameId'),
    make: (input, { service }) => {
      // The result isn't used. The lookup stands first so that a refusal there leaves no rule
      // behind.
      service.catalogue.game(input.gameId);
      // enabled comes after the spread, so a new rule starts switched on even if the body says
      // otherwise.
      return completeMapping({ ...withPoolHead(input), enabled: true });
    },
    // This changed merges the records; crud itself tells the store afterwards.
    change: (stored, input) => changed(stored, withPoolHead(input)),
  }),

  signedIn(
    'POST /user-trigger-mappings/reorder',
    z.object({ gameId: z.string(), platform: livePlatformSchema, orderedIds: z.array(z.string()) }),
    ({ service, account, body: { gameId, platform, orderedIds } }) => {
      // A rule without a platform counts as a TikTok rule. The set holds the very objects of
      // account.mappings, so rules are matched by identity.
      const moved = account.mappings.filter(
        (rule) => rule.gameId === gameId && (rule.platform ?? 'tiktok') === platform,
      );
      account.mappings = reorder(account.mappings, new Set(moved), orderedIds);
      service.store.changed();
      return { mappings: account.mappings.filter((rule) => rule.gameId === gameId) };
    },
  ),
];
