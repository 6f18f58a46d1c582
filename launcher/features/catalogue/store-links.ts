import type { Translate } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { resolveStoreLinks } from '#shared/games/game-identity.ts';
import { STORE_LINK_KEYS } from '#shared/games/store-links.ts';

const STORE_NAMES = { steam: 'Steam', epic: 'Epic Games', xbox: 'Xbox' } as const;

/** Where a game can be bought, in the order in which every page lists the stores. */
export function storeLinksOf(game: CatalogGame, t: Translate) {
  const links = resolveStoreLinks(game);
  return STORE_LINK_KEYS.flatMap((store) => {
    const url = links[store];
    if (!url) return [];
    return [{ store, url, label: store === 'website' ? t('Official website') : STORE_NAMES[store] }];
  });
}
