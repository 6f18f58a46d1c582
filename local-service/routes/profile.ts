/*
 * Reads and changes what belongs to the signed-in user: live handles, the gift market, and the
 * notices about changed gifts. Handlers edit the account object directly and then call
 * `store.changed()`. Image paths are stored as they are and turned into URLs only in the answers.
 * Whether the market set-up is due is partly worked out on reading, from the markets the user has
 * already declined. Notices are cleared by run id, so confirming an old run leaves a newer one in
 * place.
 */
import { z } from 'zod';
import type { Account } from '#shared/account/account.ts';
import type { GiftNoticeScope } from '#shared/live/gift-notices.ts';
import { isGiftNoticeScope } from '#shared/live/gift-notices.ts';
import { livePlatformSchema } from '#shared/live/platform-schema.ts';
import type { StoredAccount } from '../accounts.ts';
import { refuse } from '../errors.ts';
import { marketCode } from '../gift-catalogue.ts';
import { signedIn } from './route.ts';

const TIKTOK_HANDLE = /^[A-Za-z0-9_.]{2,24}$/;

const handleSchema = z
  .object({ platform: livePlatformSchema, handle: z.string() })
  .transform(({ platform, handle }) => ({ platform, handle: handle.trim().replace(/^@/, '') }))
  .refine(({ platform, handle }) => platform !== 'tiktok' || TIKTOK_HANDLE.test(handle), {
    message: 'A TikTok username has 2 to 24 letters, digits, dots or underscores.',
  })
  .refine(({ handle }) => /^\S{1,100}$/.test(handle), { message: 'Enter your username.' });

/** The questions of the set-up come back when there is a market that wasn't there when they were answered. */
function giftSettingsOf({ giftSettings, marketsDeclined }: StoredAccount): Account['giftSettings'] {
  const isNew = ({ code }: { code: string }) => !marketsDeclined.includes(code);
  // Asks again only if the user dismissed the set-up, has no market, and a market was added since.
  // With DE declined and DE and FR available, FR is new and `needsSetup` becomes true. The stored
  // settings stay unchanged, as the result is a copy.
  const asksAgain =
    Boolean(giftSettings.dismissedAt) &&
    !giftSettings.marketCode &&
    giftSettings.availableMarkets.some(isNew);
  return { ...giftSettings, needsSetup: giftSettings.needsSetup || asksAgain };
}

/**
 * `marketCode` is required only for `select`; the action decides which shape is checked.
 */
const marketSchema = z.discriminatedUnion('action', [
  z.object({ action: z.literal('select'), marketCode: z.string() }),
  z.object({ action: z.literal('unlisted') }),
]);

const scopeSchema = z.custom<GiftNoticeScope>(isGiftNoticeScope, 'There is no such page.');

export const profileRoutes = [
  signedIn('GET /me', null, ({ service, account }) => {
    const { user, liveIdentities, giftCatalogChanges } = account;
    const shown = (gift: { imageUrl?: string }) => ({ ...gift, imageUrl: service.toUrl(gift.imageUrl) });
    return {
      user,
      liveIdentities,
      giftSettings: giftSettingsOf(account),
      giftCatalogChanges: giftCatalogChanges && {
        ...giftCatalogChanges,
        added: giftCatalogChanges.added.map(shown),
        removed: giftCatalogChanges.removed.map(shown),
      },
    };
  }),

  signedIn('POST /me/live-handle', handleSchema, ({ service, account, body }) => {
    // Keeps one handle per platform and puts the latest first. With handles for platforms A and B,
    // a new one for B gives B, A. The order matters, since the avatar route takes the first entry
    // as the primary one.
    const others = account.liveIdentities.filter((identity) => identity.platform !== body.platform);
    account.liveIdentities = [body, ...others];
    service.store.changed();
    return { identity: body };
  }),

  signedIn('POST /me/live-avatar/refresh', null, ({ service, account }) => {
    const [primary] = account.liveIdentities;
    if (!primary) return refuse('LIVE_HANDLE_REQUIRED', 'Add your live handle first.');
    return {
      handle: primary.handle,
      avatarUrl: service.toUrl(`/art/avatar/${encodeURIComponent(primary.handle)}.svg`),
    };
  }),

  signedIn('POST /me/community-gift/refresh', null, () => {}),

  signedIn('POST /me/gift-market', marketSchema, ({ service, account, body }) => {
    const { giftSettings } = account;
    if (body.action === 'select') {
      const code = marketCode(body.marketCode);
      // Refused before anything is written, so a country without a list leaves the earlier choice
      // as it was.
      if (!giftSettings.availableMarkets.some((market) => market.code === code)) {
        refuse('VALIDATION_ERROR', 'There is no gift list for this country yet.');
      }
      giftSettings.marketCode = code;
      // A chosen market and a dismissal exclude each other, so each branch deletes the other's
      // field.
      delete giftSettings.dismissedAt;
    } else {
      delete giftSettings.marketCode;
      giftSettings.dismissedAt = new Date(service.clock.now()).toISOString();
      // Remembers every market on offer at this moment; only codes that appear later can bring the
      // questions back.
      account.marketsDeclined = giftSettings.availableMarkets.map((market) => market.code);
    }
    // Has to be set before the answer is built, because `giftSettingsOf` starts from this value.
    giftSettings.needsSetup = false;
    service.store.changed();
    return { giftSettings: giftSettingsOf(account) };
  }),

  signedIn('POST /me/gift-catalog/seen', z.object({ runId: z.string() }), ({ service, account, body }) => {
    // If another run has replaced the one the user saw, its changes must stay unseen. A second
    // call for the same run finds null and does nothing.
    if (account.giftCatalogChanges?.runId !== body.runId) return;
    account.giftCatalogChanges = null;
    service.store.changed();
  }),

  signedIn('GET /me/gift-notices', null, ({ service, account, query }) => {
    // An unknown or missing scope is no error: it gives a null `runId` and an empty list.
    const notice = account.giftNotices.find(({ scope }) => scope === query.get('scope'));
    const items = notice?.items.map((item) => ({ ...item, imageUrl: service.toUrl(item.imageUrl) }));
    return { runId: notice?.runId ?? null, items: items ?? [] };
  }),
  signedIn(
    'POST /me/gift-notices/ack',
    z.object({ scope: scopeSchema, runId: z.string() }),
    ({ service, account, body }) => {
      // A notice goes only if both scope and run match, so one of the two differing is enough to
      // keep it.
      account.giftNotices = account.giftNotices.filter(
        ({ scope, runId }) => scope !== body.scope || runId !== body.runId,
      );
      service.store.changed();
    },
  ),
];
