/*
 * Lets an account hand its trigger rules for one game to others by a short code. A share stores
 * only the game and the code; lookup and import both resolve the code through the same search and
 * read the sharer's rules at that moment, so later edits show up without a new code. Both also
 * check which gifts are unavailable in the importer's market: lookup only warns, while import
 * switches those rules off.
 */
import { randomInt, randomUUID } from 'node:crypto';
import { z } from 'zod';
import { SHARE_ALPHABET } from '#shared/rules/mapping-share.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import type { Service } from '../service.ts';
import { signedIn } from './route.ts';

function newShareCode(): string {
  const half = () =>
    Array.from({ length: 4 }, () => SHARE_ALPHABET[randomInt(SHARE_ALPHABET.length)]).join('');
  // Two halves of four random characters, in a form like "AB2C-D3EF".
  return `${half()}-${half()}`;
}

/**
 * Reduces what was typed to capitals and digits: " ab2c-d3ef" becomes "AB2CD3EF". The dash goes
 * too, so stored codes must lose theirs before they are compared.
 */
const codeSchema = z.string().transform((code) => code.toUpperCase().replace(/[^A-Z0-9]/g, ''));

/** Whose rules a code stands for, as they are now. */
function findShare({ store }: Service, asked: string) {
  const code = codeSchema.parse(asked);
  for (const sharer of store.state.accounts) {
    // Stored codes have a single dash, so replacing the first one is enough. An empty request
    // matches none of them, because eight characters remain.
    const share = sharer.shares.find((candidate) => candidate.code.replace('-', '') === code);
    if (!share) continue;
    return {
      sharer,
      gameId: share.gameId,
      rules: sharer.mappings.filter((rule) => rule.gameId === share.gameId),
    };
  }
  return notFound('This code');
}

/** What the importer's viewers can't send. */
function missingGifts({ gifts }: Service, { giftSettings }: StoredAccount, rules: readonly TriggerMapping[]) {
  const { marketCode, availableMarkets } = giftSettings;
  // Gift id to name, for the unavailable gifts of the market. The ids decide which rules pause,
  // and the names go into the warning.
  const missing = new Map(
    gifts
      .inMarket(marketCode)
      .filter((gift) => gift.availability === 'unavailable')
      .map((gift) => [gift.id, gift.name]),
  );
  const paused = rules.filter((rule) => rule.trigger === 'gift' && rule.giftId && missing.has(rule.giftId));
  // An importer without a market gets no warning and no paused rules.
  if (!marketCode || !paused.length) return { paused: new Set<string>(), warning: null };
  // The set merges rules that share a gift: three rules for one gift give a count of 3 but a
  // single name.
  const names = new Set(paused.map((rule) => missing.get(rule.giftId ?? '') ?? ''));
  return {
    paused: new Set(paused.map((rule) => rule.id)),
    warning: {
      unavailableMappingCount: paused.length,
      marketName: availableMarkets.find(({ code }) => code === marketCode)?.name ?? marketCode,
      gifts: [...names].map((name) => ({ name })),
    },
  };
}

export const shareRoutes = [
  signedIn('GET /mapping-shares', null, ({ account, query }) => {
    const share = account.shares.find(({ gameId }) => gameId === query.get('gameId'));
    return { share: share ? { code: share.code } : null };
  }),

  signedIn(
    'POST /mapping-shares',
    z.object({ gameId: z.string(), regenerate: z.boolean().optional() }),
    ({ service, account, body }) => {
      const gameId = service.catalogue.game(body.gameId).id;
      const present = account.shares.find((share) => share.gameId === gameId);
      if (present && !body.regenerate) return { share: { code: present.code } };
      const share = { gameId, code: newShareCode() };
      // Taking the present share out before adding the new one keeps one code per game. The old
      // code stops working at once, since lookups search these lists. Codes for other games stay.
      account.shares = [...account.shares.filter((other) => other !== present), share];
      service.store.changed();
      return { share: { code: share.code } };
    },
  ),

  signedIn('GET /mapping-shares/lookup', null, ({ service, account, query }) => {
    const { sharer, gameId, rules } = findShare(service, query.get('code') ?? '');
    // A rule without a platform counts as a TikTok rule.
    const count = (platform: string) =>
      rules.filter((rule) => (rule.platform ?? 'tiktok') === platform).length;
    return {
      preview: {
        gameId,
        gameName: service.catalogue.game(gameId).name,
        sharerName: sharer.liveIdentities[0]?.handle ?? 'A streamer',
        isOwn: sharer === account,
        counts: {
          total: rules.length,
          tiktok: count('tiktok'),
          youtube: count('youtube'),
          twitch: count('twitch'),
          withAudio: rules.filter((rule) => rule.audioUploadId).length,
        },
        countryWarning: missingGifts(service, account, rules).warning,
      },
    };
  }),

  signedIn(
    'POST /mapping-shares/import',
    z.object({ code: z.string(), mode: z.enum(['merge', 'replace']) }),
    ({ service, account, body }) => {
      const { sharer, gameId, rules } = findShare(service, body.code);
      if (sharer === account) refuse('VALIDATION_ERROR', 'This is your own code.');
      const { paused, warning } = missingGifts(service, account, rules);
      // The copies get their own ids, and lose their sounds because those uploads belong to the
      // sharer. The paused set holds the sharer's rule ids, so it must be asked with rule.id and
      // not with the new id.
      const mappings = rules.map((rule) => ({
        ...rule,
        id: randomUUID(),
        audioUploadId: null,
        enabled: rule.enabled && !paused.has(rule.id),
      }));
      // Merging keeps all present rules and compares nothing, so a second import adds a second
      // set. Replacing drops only the rules of the shared game.
      const kept =
        body.mode === 'merge' ? account.mappings : account.mappings.filter((r) => r.gameId !== gameId);
      account.mappings = [...kept, ...mappings];
      service.store.changed();
      return { gameId, mappings, countryWarning: warning };
    },
  ),
];
