/*
 * Plays the part of the games a user joins: it links Roblox and Minecraft, takes commands for
 * them, and serves web games to a browser. A link stores the moment its practice player enters,
 * and views, heartbeats and dispatches compare that moment with the service clock. Commands are
 * therefore refused until the player is there, and are then only checked against the catalogue.
 * Web games work in two steps: a signed token is issued for a game key, and the play page accepts
 * only a cookie whose signature fits the same key.
 */
import { randomInt } from 'node:crypto';
import { z } from 'zod';
import { MINUTE_MS } from '#shared/clock.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import type { Page } from '../pages.ts';
import type { MinecraftLink, RobloxLink } from '../records.ts';
import type { Service } from '../service.ts';
import { webGame } from '../web-game/bundle.ts';
import { signedIn } from './route.ts';

const ROBLOX_COMMANDS = { limit: 60, windowMs: MINUTE_MS };
/** After this time the practice player comes in. */
const ENTERS_AFTER_MS = 10_000;
const COOKIE = 'kvr_game_session';

const gameSchema = z.object({ gameId: z.string() });
/**
 * `randomInt` leaves out its upper bound, so the index stays inside the alphabet. Both alphabets
 * used here lack i, l, o, 0 and 1, which are easily mistaken for one another when typed.
 */
const letters = (alphabet: string, count: number) =>
  Array.from({ length: count }, () => alphabet[randomInt(alphabet.length)]).join('');

/**
 * Presence is worked out anew on each call, so nothing has to be stored when the player enters. A
 * link made at 50,000 ms with a wait of 10,000 counts from 60,000 on, that moment included. No
 * link, or an `entersAt` of null, means not there.
 */
const isThere = (service: Service, link: { entersAt: number | null } | null | undefined) =>
  link?.entersAt != null && service.clock.now() >= link.entersAt;

const robloxLink = (account: StoredAccount, gameId: string | null) =>
  account.robloxLinks.find((link) => link.gameId === gameId);

/**
 * The player's name is held back until the status is verified, although the link has it from the
 * start.
 */
const robloxView = (service: Service, link: RobloxLink) => ({
  code: link.code,
  status: isThere(service, link) ? 'verified' : 'pending',
  robloxUsername: isThere(service, link) ? link.playerName : null,
});

const minecraftView = (service: Service, link: MinecraftLink) => ({
  address: link.address,
  gameId: link.gameId,
  inGame: isThere(service, link),
  minecraftName: isThere(service, link) ? link.playerName : null,
});

function newMinecraftLink(
  { service, account }: { service: Service; account: StoredAccount },
  gameId: string,
) {
  // An account has a single Minecraft link, so a new one also ends the link to any other game, and
  // the wait for the player starts again.
  const link: MinecraftLink = {
    gameId: service.catalogue.game(gameId).id,
    address: `${letters('abcdefghjkmnpqrstuvwxyz23456789', 8)}.play.kelvori.example`,
    entersAt: service.clock.now() + ENTERS_AFTER_MS,
    playerName: 'MiraBuilds',
  };
  account.minecraftLink = link;
  service.store.changed();
  return link;
}

export const playRoutes = [
  signedIn('GET /roblox-link', null, ({ service, account, query }) => {
    const link = robloxLink(account, query.get('gameId'));
    return { linkCode: link ? robloxView(service, link) : null };
  }),
  signedIn('POST /roblox-link', gameSchema, ({ service, account, body }) => {
    const link: RobloxLink = {
      gameId: service.catalogue.game(body.gameId).id,
      code: letters('ABCDEFGHJKMNPQRSTUVWXYZ23456789', 6),
      entersAt: service.clock.now() + ENTERS_AFTER_MS,
      playerName: 'MiraClimbs',
    };
    // The old link for this game has to go first: `robloxLink` returns the first match and would
    // otherwise keep finding the old code. Links for other games stay.
    account.robloxLinks = [...account.robloxLinks.filter(({ gameId }) => gameId !== link.gameId), link];
    service.store.changed();
    return { linkCode: robloxView(service, link) };
  }),
  signedIn('GET /roblox-heartbeat', null, ({ service, account, query }) => ({
    connected: isThere(service, robloxLink(account, query.get('gameId'))),
  })),
  signedIn(
    'POST /roblox-dispatch',
    z.object({
      gameId: z.string(),
      command: z.string(),
      params: z.record(z.string(), z.unknown()).nullish(),
    }),
    ({ service, account, body }) => {
      // Comes before the other checks, so commands sent too early or unknown to the catalogue use
      // up the account's limit as well.
      service.limiter(`roblox:${account.user.id}`, ROBLOX_COMMANDS).use();
      if (!isThere(service, robloxLink(account, body.gameId))) {
        refuse('MOD_UNREACHABLE', 'Join the game in Roblox first.');
      }
      const known = service.catalogue.commands(body.gameId).some(({ code }) => code === body.command);
      // An unknown command is a normal answer with `success: false` here, while the Minecraft
      // route ends in `notFound`.
      return known
        ? { success: true, message: 'Sent', resultCode: 0 }
        : { success: false, message: `Unknown command: ${body.command}`, resultCode: 404 };
    },
  ),

  signedIn('GET /minecraft/link', null, ({ service, account }) => ({
    link: account.minecraftLink && minecraftView(service, account.minecraftLink),
  })),
  signedIn('POST /minecraft/link', gameSchema, (call) => {
    const present = call.account.minecraftLink;
    // Asking again for the same game returns the present link with its address and entry time
    // unchanged; only another game or a reset makes a new one.
    const link = present?.gameId === call.body.gameId ? present : newMinecraftLink(call, call.body.gameId);
    return { link: minecraftView(call.service, link) };
  }),
  signedIn('POST /minecraft/link/reset', gameSchema, (call) => ({
    link: minecraftView(call.service, newMinecraftLink(call, call.body.gameId)),
  })),
  signedIn(
    'POST /minecraft/dispatch',
    z.object({
      gameId: z.string(),
      command: z.string(),
      params: z.record(z.string(), z.string().max(200)).nullish(),
    }),
    ({ service, account, body }) => {
      const link = account.minecraftLink;
      // Without a link the left side is undefined, which differs from every `gameId`, so this case
      // is refused too.
      if (link?.gameId !== body.gameId || !isThere(service, link)) {
        refuse('NOT_PLAYING', 'Join the game from Minecraft first.');
      }
      const known = service.catalogue.commands(body.gameId).some(({ code }) => code === body.command);
      if (!known) notFound('This command');
    },
  ),

  signedIn('POST /game-session/token', gameSchema, ({ service, body }) => {
    const { engineConfig, name } = service.catalogue.game(body.gameId);
    const key = engineConfig?.gameKey;
    // A game without a text key in its engine configuration has no play page, so no token is
    // signed for it.
    if (typeof key !== 'string') return refuse('VALIDATION_ERROR', `${name} doesn't run here.`);
    // The signed text must stay the same as the one the play page checks, or no game would start.
    return { token: service.signatures.sign(`play ${key}`) };
  }),
];

const TYPES: Readonly<Record<string, string>> = { html: 'text/html', css: 'text/css', js: 'text/javascript' };

export const playPages: readonly Page[] = [
  {
    at: 'GET /play/:gameKey/*',
    answer({ service, params, request }) {
      // The name must stand at the start or after a semicolon: `a=1; kvr_game_session=xyz` gives
      // `xyz`, while a cookie whose name merely ends in the same letters is passed over.
      const token = new RegExp(`(?:^|;\\s*)${COOKIE}=([^;]+)`).exec(request.headers.cookie ?? '')?.[1] ?? '';
      if (!service.signatures.fits(decodeURIComponent(token), `play ${params.gameKey}`)) {
        return { status: 403, type: 'text/plain; charset=utf-8', body: 'Start this game from Kelvori.' };
      }
      const game = service.catalogue.games.find(
        ({ engineConfig }) => engineConfig?.gameKey === params.gameKey,
      );
      const wanted = params['*'] || 'index.html';
      // The rest of the path is only compared with the names in the bundle and never opened as a
      // file path. No such game or no such name gives null.
      const file = game && webGame(game.name).find(({ name }) => name === wanted);
      // The last part after a dot decides: `app.min.js` becomes `text/javascript`. A name without
      // a dot, or with an ending not listed, is sent as plain bytes.
      const type = TYPES[wanted.split('.').at(-1) ?? ''] ?? 'application/octet-stream';
      return file ? { type: `${type}; charset=utf-8`, body: file.content } : null;
    },
  },
];
