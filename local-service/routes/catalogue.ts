/*
 * Answers a signed-in account's questions about games and gifts, and keeps its own list of games.
 * Handlers look the game up in service.catalogue first, then edit the stored account in place and
 * call service.store.changed(). The order of account.userGames is itself data: listUserGames turns
 * it into sortOrder, so adding, removing and reordering work on the array alone. Cloning keyboard
 * defaults writes to account.mappings, the same list the trigger mapping routes use.
 */
import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { MINUTE_MS } from '#shared/clock.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import { platformOrTiktok } from '#shared/live/platform-schema.ts';
import type { StoredAccount } from '../accounts.ts';
import { modFileName } from '../catalogue.ts';
import { issueCredentials } from '../credentials.ts';
import { notFound, refuse } from '../errors.ts';
import type { SeededGift } from '../gift-catalogue.ts';
import { marketCode } from '../gift-catalogue.ts';
import { completeMapping } from '../rules.ts';
import { bindingRule } from '../seed/rules.ts';
import { signedIn } from './route.ts';

/**
 * The window is 60 minutes long. The limiter's key holds the user id, so accounts are counted
 * apart.
 */
const MOD_LINKS = { limit: 60, windowMs: 60 * MINUTE_MS };

/**
 * Takes platformGiftId out of the gifts and puts it in a lookup beside them: a gift with
 * platformGiftId '77' and id 'rose' gives the alias '77' to 'rose'. If two gifts share a
 * platformGiftId, the later one wins.
 */
function giftList(gifts: readonly SeededGift[]) {
  return {
    gifts: gifts.map(({ platformGiftId: _, ...gift }): Gift => gift),
    aliases: Object.fromEntries(gifts.map((gift) => [gift.platformGiftId, gift.id])),
  };
}

/**
 * sortOrder is the place in the array and isn't stored. Three games get 0, 1 and 2; once the first
 * is removed, the other two get 0 and 1.
 */
const listUserGames = ({ userGames }: StoredAccount) =>
  userGames.map((entry, sortOrder) => ({ ...entry, sortOrder }));

export const catalogueRoutes = [
  signedIn('GET /games', null, ({ service }) => ({ games: service.catalogue.games })),
  signedIn('GET /games/:id/commands', null, ({ service, params }) => ({
    commands: service.catalogue.commands(params.id ?? ''),
  })),
  signedIn('POST /games/:id/mod-init', null, ({ service, params }) =>
    issueCredentials(service.catalogue, params.id ?? ''),
  ),

  signedIn('GET /games/:id/mod-download', null, ({ service, account, params }) => {
    const game = service.catalogue.game(params.id ?? '');
    // This stands before the limiter, so asking for a mod that can't be had doesn't use up a link.
    // A game without a state isn't locked.
    if (!game.modFileUrl || game.state?.startsWith('locked:')) {
      return refuse('FORBIDDEN', `There is no mod for ${game.name} at the moment.`);
    }
    service.limiter(`mods:${account.user.id}`, MOD_LINKS).use();
    const name = modFileName(game);
    // The signature covers the file name alone. The download page checks it against the name in
    // the path, so both parts must come from the same string.
    return { url: service.toUrl(`/mods/${service.signatures.sign(name)}/${name}`) };
  }),
  signedIn('POST /games/:id/mod-download', null, ({ service, params }) => {
    service.catalogue.game(params.id ?? '');
  }),

  signedIn(
    'POST /games/:id/keyboard-defaults/clone',
    z.object({ platform: platformOrTiktok }),
    ({ service, account, params, body }) => {
      const gameId = service.catalogue.game(params.id ?? '').id;
      // A rule without a platform counts as a TikTok rule. The keys are gathered before anything
      // is pushed, so they are those the account had before this call.
      const bound = account.mappings
        .filter((rule) => rule.gameId === gameId && (rule.platform ?? 'tiktok') === body.platform)
        .map(({ keyboardKeys }) => keyboardKeys);
      // Keys are compared after completeMapping, in the form in which rules are stored. Bindings
      // whose keys are already in use for this game and platform are left out, so the streamer's
      // own rules stay as they are.
      const mappings = service.catalogue
        .keyBindings(gameId)
        .map((binding) =>
          completeMapping({ ...bindingRule(binding, body.platform), id: randomUUID(), gameId }),
        )
        .filter(({ keyboardKeys }) => !bound.includes(keyboardKeys));
      account.mappings.push(...mappings);
      service.store.changed();
      return { mappings };
    },
  ),

  signedIn('GET /gifts', null, ({ service, query }) => {
    const platform = query.get('platform');
    const tiktok = service.gifts.inMarket(marketCode(query.get('region') ?? ''));
    // Gifts of other platforms come from the full list, whatever the region.
    const others = service.gifts.all.filter((gift) => gift.platform !== 'tiktok');
    return giftList([...tiktok, ...others].filter((gift) => !platform || gift.platform === platform));
  }),
  signedIn('GET /gifts/v2', null, ({ service, account }) =>
    account.giftSettings.marketCode
      ? { mode: 'regional', ...giftList(service.gifts.inMarket(account.giftSettings.marketCode)) }
      : { mode: 'standard', ...giftList([]) },
  ),

  signedIn('GET /user-games', null, ({ account }) => ({ userGames: listUserGames(account) })),
  signedIn('POST /user-games', z.object({ gameId: z.string() }), ({ service, account, body }) => {
    const game = service.catalogue.game(body.gameId);
    if (game.state?.startsWith('locked:')) refuse('FORBIDDEN', `${game.name} can't be played yet.`);
    // Adding a game twice leaves one entry: the second call changes nothing and answers with the
    // entry that is there.
    if (!account.userGames.some((entry) => entry.gameId === game.id)) {
      account.userGames.push({ gameId: game.id });
      service.store.changed();
    }
    // Read back through listUserGames so that the answer carries sortOrder. A game added as the
    // third gets 2.
    return { userGame: listUserGames(account).find((entry) => entry.gameId === game.id) };
  }),
  signedIn('DELETE /user-games/:gameId', null, ({ service, account, params }) => {
    const others = account.userGames.filter((entry) => entry.gameId !== params.gameId);
    // Equal lengths mean the filter removed nothing, so the game wasn't in the list.
    if (others.length === account.userGames.length) notFound('This game');
    account.userGames = others;
    service.store.changed();
  }),
  signedIn(
    'PUT /user-games/reorder',
    z.object({ gameIds: z.array(z.string()) }),
    ({ service, account, body: { gameIds } }) => {
      // Games that the request doesn't name share the place after the last one, and the stable
      // sort keeps their order among themselves. With a, b, c stored and [c, a] asked, the places
      // are a 1, b 2, c 0, which gives c, a, b. Ids that aren't in the account's list add nothing
      // to it.
      const place = ({ gameId }: { gameId: string }) => {
        const index = gameIds.indexOf(gameId);
        return index < 0 ? gameIds.length : index;
      };
      account.userGames.sort((a, b) => place(a) - place(b));
      service.store.changed();
      return { userGames: listUserGames(account) };
    },
  ),
  signedIn(
    'PATCH /user-games/:gameId/keyboard-settings',
    z.object({ keyboardGapMs: z.number().int().min(0).max(10_000).nullable() }),
    ({ service, account, params, body: { keyboardGapMs } }) => {
      const entry = account.userGames.find(({ gameId }) => gameId === params.gameId) ?? notFound('This game');
      // Null removes the field instead of storing null. Zero is a real gap and is stored.
      if (keyboardGapMs === null) delete entry.keyboardGapMs;
      else entry.keyboardGapMs = keyboardGapMs;
      service.store.changed();
      return { keyboardGapMs };
    },
  ),
];
