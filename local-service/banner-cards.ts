/*
 * Gathers what an account's banner shows and hands it to the shared builders. `sourcesOf` joins
 * the stored banner with the mappings, commands, gifts and words for one game, and both exported
 * states start from it. Because it goes through `bannerOf`, even reading a state can create the
 * banner and change the store.
 */
import { randomUUID } from 'node:crypto';
import type { BannerOverlayState, BannerStreamState } from '#shared/banner/banner-overlay.ts';
import { buildBannerOverlayState, buildClassicBannerOverlayState } from '#shared/banner/banner-state.ts';
import { bannerStyleV2Of, CLASSIC_BANNER_STYLE } from '#shared/banner/banner-style.ts';
import type { StoredAccount } from './accounts.ts';
import type { BannerCardOverride, StoredBanner } from './records.ts';
import type { Service } from './service.ts';
import { streamWords } from './stream-words.ts';

interface Owner {
  service: Service;
  account: StoredAccount;
}

/** Made when somebody first asks for it. */
export function bannerOf({ service, account }: Owner): StoredBanner {
  if (!account.banner) {
    account.banner = { id: randomUUID(), activeGameId: null, styleConfig: CLASSIC_BANNER_STYLE, games: [] };
    service.store.changed();
  }
  return account.banner;
}

function sourcesOf(owner: Owner, gameId: string) {
  const { service, account } = owner;
  const { id, activeGameId, styleConfig, games } = bannerOf(owner);
  const game = games.find((candidate) => candidate.gameId === gameId);
  // Replaces the stored path with a full address under the service's current origin. A card
  // without a picture gets no `imageUrl`.
  const withAddress = ({ imagePath, ...override }: BannerCardOverride) =>
    imagePath ? { ...override, imageUrl: service.origin + imagePath } : override;
  const overrides = Object.entries(game?.mappingOverrides ?? {});
  // The catalogue refuses an id it doesn't have, so an unknown game is caught here and gets an
  // empty list of commands.
  const isKnown = service.catalogue.games.some((known) => known.id === gameId);
  return {
    bannerOverlayId: id,
    userId: account.user.id,
    activeGameId,
    gameId,
    style: styleConfig,
    settings: game && {
      enabled: game.enabled,
      mappingOrder: game.mappingOrder,
      mappingOverrides: Object.fromEntries(overrides.map(([cardId, card]) => [cardId, withAddress(card)])),
    },
    mappings: account.mappings.filter((mapping) => mapping.gameId === gameId),
    commands: isKnown ? service.catalogue.commands(gameId) : [],
    gifts: service.gifts.all,
    words: streamWords(account.language),
  };
}

export function bannerGameState(owner: Owner, gameId: string): BannerOverlayState {
  const sources = sourcesOf(owner, gameId);
  // This builder takes the converted style, the classic one the style as stored. Both results go
  // out together, the newer items under `v2`.
  const { items } = buildBannerOverlayState({ ...sources, style: bannerStyleV2Of(sources.style) });
  return { ...buildClassicBannerOverlayState(sources), v2: { items } };
}

export function bannerStreamState(owner: Owner): BannerStreamState {
  const sources = sourcesOf(owner, bannerOf(owner).activeGameId ?? '');
  const style = bannerStyleV2Of(sources.style);
  // Passes on just the visible items, whereas `bannerGameState` takes `items`.
  return { style, items: buildBannerOverlayState({ ...sources, style }).visibleItems };
}
