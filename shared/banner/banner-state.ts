import type { GameCommand, Gift } from '../games/catalogue.ts';
import type { TriggerMapping } from '../rules/trigger-mapping.ts';
import type { StreamWords } from '../stream-words.ts';
import { bannerItemOf, isBannerSupportedMapping } from './banner-item.ts';
import { applyOrder, sortByIds, sortPlatformMajor } from './banner-order.ts';
import type { BannerGameSettings, BannerItem, BannerOverlayState } from './banner-overlay.ts';
import { bannerSceneSize, chunkBannerItems } from './banner-sizes.ts';
import type { BannerStyle } from './banner-style.ts';
import { CLASSIC_BANNER_STYLE, DEFAULT_BANNER_STYLE, normalizeBannerStyle } from './banner-style.ts';

/** In place of an id that only the service knows. */
const LOCAL_ID = 'local-preview';

export interface BannerSources {
  gameId: string;
  mappings: readonly TriggerMapping[];
  commands: readonly GameCommand[];
  gifts: readonly Gift[];
  bannerOverlayId?: string;
  userId?: string;
  activeGameId?: string | null;
  overlayEnabled?: boolean;
  gameEnabled?: boolean;
  style?: BannerStyle | null;
  settings?: BannerGameSettings | null;
  words?: StreamWords;
}

function cardsOf({ mappings, commands, gifts, settings, words }: BannerSources): BannerItem[] {
  const giftsById = new Map(gifts.map((gift) => [gift.id, gift]));
  const commandsById = new Map(commands.map((command) => [command.id, command]));
  const overrides = new Map(Object.entries(settings?.mappingOverrides ?? {}));
  return mappings.filter(isBannerSupportedMapping).map((mapping) =>
    bannerItemOf(mapping, {
      gift: giftsById.get(mapping.giftId ?? ''),
      command: commandsById.get(mapping.commandId ?? ''),
      override: overrides.get(mapping.id),
      words,
    }),
  );
}

function stateOf(
  sources: BannerSources,
  style: BannerStyle,
  items: BannerItem[],
  pageSize: number,
): BannerOverlayState {
  const {
    bannerOverlayId = LOCAL_ID,
    userId = LOCAL_ID,
    activeGameId = null,
    gameId,
    settings = null,
  } = sources;
  const { overlayEnabled = true, gameEnabled = settings?.enabled ?? true } = sources;
  const enabled = overlayEnabled && gameEnabled;
  const visibleItems = enabled ? items.filter(({ showOnBanner }) => showOnBanner) : [];
  const scenes = chunkBannerItems(visibleItems, pageSize);
  return {
    bannerOverlayId,
    userId,
    activeGameId,
    gameId,
    enabled,
    gameEnabled,
    style,
    settings,
    items,
    visibleItems,
    scenes,
  };
}

/** The gift events' own order, platform by platform. */
function inBannerOrder(cards: readonly BannerItem[], mappings: readonly TriggerMapping[]): BannerItem[] {
  const platforms = new Map(mappings.map(({ id, platform }) => [id, platform]));
  return sortPlatformMajor(sortByIds(cards, [...platforms.keys()]), ({ id }) => platforms.get(id));
}

/** For the current look; `style` is a v2 look. */
export function buildBannerOverlayState(sources: BannerSources): BannerOverlayState {
  const style = sources.style ?? DEFAULT_BANNER_STYLE;
  const items = inBannerOrder(cardsOf(sources), sources.mappings);
  return stateOf(sources, style, items, bannerSceneSize(normalizeBannerStyle(style)));
}

/** For the classic look: in the stored order, and without coin values. */
export function buildClassicBannerOverlayState(sources: BannerSources): BannerOverlayState {
  const style = sources.style ?? CLASSIC_BANNER_STYLE;
  const cards = cardsOf(sources).map(({ giftCoins: _, ...card }) => card);
  const { layout, sceneCardsPerScene, maxBoxesPerScene } = { ...CLASSIC_BANNER_STYLE, ...style };
  const pageSize = layout === 'scenes' ? sceneCardsPerScene : maxBoxesPerScene;
  return stateOf(sources, style, applyOrder(cards, sources.settings ?? null), pageSize);
}

/** The cards of the current look, the hidden ones too: the service's own list where the state has it. */
export const bannerItemsV2Of = (
  state: BannerOverlayState,
  mappings: readonly TriggerMapping[],
): BannerItem[] =>
  state.v2?.items ?? inBannerOrder(state.items, mappings).map((card) => ({ ...card, giftCoins: null }));
