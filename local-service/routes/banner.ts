import { z } from 'zod';
import { BANNER_TEXT_OVERRIDE_MAX_LENGTH } from '#shared/banner/banner-overlay.ts';
import type { StoredAccount } from '../accounts.ts';
import { bannerGameState, bannerOf } from '../banner-cards.ts';
import { notFound } from '../errors.ts';
import { linkOf, renewLink, sendTo } from '../links.ts';
import type { BannerCardOverride, BannerGame, StoredBanner } from '../records.ts';
import { PICTURE } from '../uploads.ts';
import type { Call, Route } from './route.ts';
import { formSchema, signedIn } from './route.ts';

const overrideSchema = z.object({
  textOverride: z.string().max(BANNER_TEXT_OVERRIDE_MAX_LENGTH).nullish(),
  showOnBanner: z.boolean().optional(),
  showText: z.boolean().optional(),
});
const gameSchema = z.object({
  enabled: z.boolean(),
  mappingOrder: z.array(z.string()).max(2000),
  mappingOverrides: z.record(z.string(), overrideSchema),
});

type Asked = Pick<Call<unknown>, 'service' | 'params'> & { account: StoredAccount };

/** Every account has one banner, so its id only has to be the right one. */
function asked({ service, account, params }: Asked): StoredBanner {
  const banner = bannerOf({ service, account });
  return banner.id === params.id ? banner : notFound('This banner');
}

const show = ({ games: _, ...banner }: StoredBanner) => ({ ...banner, enabled: true });

const stateOf = (call: Asked) => bannerGameState(call, call.params.gameId ?? '');

/** The page's state is worked out from the stored records. */
const refreshPage = ({ service, account }: Asked) => sendTo(service, account, 'banner', '', {});

/** For routes that change gift events, of which the banner's cards are made. */
export const refreshingBanner = (routes: readonly Route[]): Route[] =>
  routes.map((route) => {
    if (route.open || route.at.startsWith('GET ')) return route;
    return {
      ...route,
      async answer(call) {
        const answer = await route.answer(call);
        refreshPage(call);
        return answer;
      },
    };
  });

/** Keeps what a game's cards are like, and tells the page when it shows them. */
function saveGame(call: Asked, change: (game: BannerGame) => Omit<BannerGame, 'gameId'>) {
  const { service, params } = call;
  const banner = asked(call);
  const gameId = params.gameId ?? '';
  const none = { gameId, enabled: true, mappingOrder: [], mappingOverrides: {} };
  const before = banner.games.find((game) => game.gameId === gameId) ?? none;
  banner.games = [...banner.games.filter((game) => game !== before), { ...change(before), gameId }];
  service.store.changed();
  if (banner.activeGameId === gameId) refreshPage(call);
  return { state: stateOf(call) };
}

/** Only what differs from a card's usual look is kept. */
function changedCard(card: BannerCardOverride): BannerCardOverride | null {
  const { textOverride, showOnBanner, showText, imagePath } = card;
  const kept = {
    ...(textOverride && { textOverride }),
    ...(showOnBanner === false && { showOnBanner }),
    ...(showText === false && { showText }),
    ...(imagePath && { imagePath }),
  };
  return Object.keys(kept).length ? kept : null;
}

const saveCard = (call: Asked, change: BannerCardOverride) =>
  saveGame(call, (game) => {
    const { mappingId = '' } = call.params;
    const { [mappingId]: before, ...others } = game.mappingOverrides;
    const card = changedCard({ ...before, ...change });
    return { ...game, mappingOverrides: card ? { ...others, [mappingId]: card } : others };
  });

const GAME = '/banner-overlays/:id/games/:gameId';

export const bannerRoutes: Route[] = [
  signedIn('GET /banner-overlays/current', null, ({ service, account }) => ({
    bannerOverlay: show(bannerOf({ service, account })),
    obsUrl: linkOf(service, account, 'banner'),
  })),
  signedIn('GET /banner-overlays/:id/obs-url', null, (call) => {
    asked(call);
    return { url: linkOf(call.service, call.account, 'banner') };
  }),
  signedIn('POST /banner-overlays/:id/secret/rotate', null, (call) => {
    const banner = asked(call);
    return { bannerOverlay: show(banner), url: renewLink(call.service, call.account, 'banner') };
  }),
  signedIn(
    'PUT /banner-overlays/:id/style',
    z.object({ style: z.record(z.string(), z.json()) }),
    ({ body, ...call }) => {
      const banner = asked(call);
      banner.styleConfig = body.style;
      call.service.store.changed();
      refreshPage(call);
      return { bannerOverlay: show(banner) };
    },
  ),
  signedIn(
    'POST /banner-overlays/:id/active-game',
    z.object({ gameId: z.string() }),
    ({ body: { gameId }, ...call }) => {
      const banner = asked(call);
      banner.activeGameId = gameId;
      call.service.store.changed();
      refreshPage(call);
      return { bannerOverlay: show(banner) };
    },
  ),

  signedIn(`GET ${GAME}`, null, (call) => {
    asked(call);
    return { state: stateOf(call) };
  }),
  signedIn(`PUT ${GAME}`, gameSchema, ({ body, ...call }) =>
    saveGame(call, ({ mappingOverrides: before }) => {
      const cards = Object.entries(body.mappingOverrides).flatMap(([id, card]) => {
        const kept = changedCard({ ...card, imagePath: before[id]?.imagePath });
        return kept ? [[id, kept]] : [];
      });
      return { ...body, mappingOverrides: Object.fromEntries(cards) };
    }),
  ),
  signedIn(`PATCH ${GAME}/mappings/:mappingId`, overrideSchema, ({ body, ...call }) => saveCard(call, body)),
  signedIn(`POST ${GAME}/art/:mappingId`, formSchema, async ({ body, ...call }) => {
    asked(call);
    const { path } = await call.service.uploads.take(body, PICTURE);
    return saveCard(call, { imagePath: path });
  }),
  signedIn(`DELETE ${GAME}/art/:mappingId`, null, (call) => saveCard(call, { imagePath: undefined })),

  signedIn(
    'POST /banner-overlays/fired',
    z.object({ mappingIds: z.array(z.string()).max(20) }),
    ({ service, account, body }) => sendTo(service, account, 'banner', '', {}, { fired: body }),
  ),
];
