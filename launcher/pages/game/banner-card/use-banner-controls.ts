/*
 * Works out which banner cards, style and link the game page shows, and gives the page its actions
 * on them. useEffectiveBanner reads the overlay, then the game's state under that overlay's id,
 * and picks one of three states: one built from the editor's drafts during a save, the stored one,
 * or one built from the page's own mappings and commands. useBannerOverlayControls cuts that state
 * down to the preview and adds the layout change, the link copy and the ways into the editor. Both
 * work from the same options object.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import {
  bannerSaves,
  draftedSettings,
  draftedStyle,
  useBannerDrafts,
  useUpdateBannerOverlayStyle,
} from '#launcher/data/banner-drafts.ts';
import { bannerOverlayOpts, useBannerOverlayGameStateQuery } from '#launcher/data/banner-overlay.ts';
import { reasonOf } from '#launcher/data/error-words.ts';
import { reordered } from '#launcher/data/mapping-order.ts';
import { keptFresh } from '#launcher/data/query.ts';
import { bannerLinkFor } from '#launcher/features/banner/banner-link.ts';
import { useBannerWords } from '#launcher/features/banner/use-banner-words.ts';
import { useCopyLink } from '#launcher/features/stream-link/use-copy-link.ts';
import { useObservable } from '#launcher/kit/observable.ts';
import { t } from '#launcher/kit/text.ts';
import { bannerPages } from '#shared/banner/banner-sizes.ts';
import type { BannerSources } from '#shared/banner/banner-state.ts';
import {
  bannerItemsV2Of,
  buildBannerOverlayState,
  buildClassicBannerOverlayState,
} from '#shared/banner/banner-state.ts';
import type { BannerLayout } from '#shared/banner/banner-style.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

interface Options extends Pick<BannerSources, 'mappings' | 'commands'> {
  game: CatalogGame;
  allGifts: BannerSources['gifts'];
  showActionError: (message: string) => void;
  onOpenBannerOverlay: (game: CatalogGame, cardId?: string) => void;
}

/** The service's cards, or the page's own while the service has none or the editor's saves are on their way. */
function useEffectiveBanner({ game: { id: gameId }, mappings, commands, allGifts }: Options) {
  const overlayRead = useQuery({ ...bannerOverlayOpts.current, ...keptFresh });
  const overlay = overlayRead.data?.bannerOverlay;
  // The id comes from the read above, so this one gets undefined until the overlay is there.
  const stateRead = useBannerOverlayGameStateQuery(overlay?.id, gameId);
  const stored = stateRead.data?.state;
  const words = useBannerWords();
  const { style: styleDraft, enabled, order, cards } = useBannerDrafts(overlay?.id, gameId);
  const isSaving = useObservable(bannerSaves.state).status === 'saving';
  const state = useMemo(() => {
    // Drafts are laid over the stored settings, so without a stored state a running save falls
    // through to the cases below.
    if (stored && isSaving) {
      const drafted = buildBannerOverlayState({
        overlayEnabled: overlay?.enabled,
        settings: draftedSettings(stored.settings, enabled, cards),
        mappings: reordered(mappings, order ?? []),
        gifts: allGifts,
        gameId,
        commands,
        words,
      });
      // The drafted items are repeated under v2, so both forms of the state come from the same
      // drafts.
      return { ...drafted, v2: { items: drafted.items } };
    }
    // An empty stored list does not settle it: with no stored items and two mappings, the build
    // below gets its turn and still takes over the stored gameEnabled, style and settings.
    if (stored?.items.length) return stored;
    const local = buildClassicBannerOverlayState({
      bannerOverlayId: overlay?.id,
      activeGameId: overlay?.activeGameId,
      overlayEnabled: overlay?.enabled,
      gameEnabled: stored?.gameEnabled,
      style: stored?.style ?? overlay?.styleConfig,
      settings: stored?.settings,
      gifts: allGifts,
      gameId,
      mappings,
      commands,
      words,
    });
    // When neither side has items the stored state wins, and the local one is returned only if
    // nothing is stored. The result is therefore never undefined.
    return local.items.length ? local : (stored ?? local);
  }, [stored, overlay, gameId, mappings, commands, allGifts, words, isSaving, enabled, order, cards]);
  // A failed refresh leaves what was read in use.
  const isUnread = stateRead.isError || !overlay;
  // The style draft counts only during a save. A missing overlay or a failed read makes the banner
  // unavailable only when there are no items either: three locally built items keep it available.
  return {
    overlay,
    url: overlayRead.data?.obsUrl ?? null,
    state,
    style: draftedStyle(overlay?.styleConfig ?? stored?.style, isSaving ? styleDraft : undefined),
    isUnavailable: isUnread && !state.items.length,
  };
}

/** The banner, as far as the game page shows and changes it. */
export function useBannerOverlayControls(options: Options) {
  const { game, mappings, showActionError, onOpenBannerOverlay } = options;
  const { overlay, url, state, style, isUnavailable } = useEffectiveBanner(options);
  const saveStyle = useUpdateBannerOverlayStyle();
  const link = useCopyLink({
    area: 'banner',
    getLink: () => bannerLinkFor(game.id),
    // A failure can come without an error, and then the general sentence is shown.
    onFailure: (error) => showActionError(error ? reasonOf(error) : t('Failed to copy banner overlay URL')),
  });

  // A state that is switched off gives an empty list, whatever items it holds.
  const cards = state.enabled ? bannerItemsV2Of(state, mappings).filter((card) => card.showOnBanner) : [];
  // Only the first page is previewed. The default covers a result without pages, so previewItems
  // is always an array.
  const [previewItems = []] = bannerPages(cards, style);

  function setLayout(layout: BannerLayout): void {
    // Picking the layout already in use sends nothing, and without an overlay there is no id to
    // save under.
    if (!overlay || isUnavailable || layout === style.layout) return;
    saveStyle.mutate({ bannerOverlayId: overlay.id, patch: { layout } });
  }

  return {
    bannerOverlayId: overlay?.id ?? null,
    bannerOverlayItems: state.visibleItems,
    bannerOverlayUrl: url,
    bannerOverlayUnavailable: isUnavailable,
    stylePending: saveStyle.isPending,
    v2: { style, previewItems, layout: style.layout, setLayout },
    bannerOverlayCopyStatus: link.status,
    // The promise is dropped here; the page follows the copy through bannerOverlayCopyStatus.
    handleCopyBannerOverlayUrl: () => void link.copy(),
    openBannerOverlayEditor: () => onOpenBannerOverlay(game),
    openBannerOverlayEditorAt: (cardId?: string) => onOpenBannerOverlay(game, cardId),
  };
}

/**
 * Taken from the hook's return value, so a field added or renamed there changes this type too.
 */
export type BannerOverlayControls = ReturnType<typeof useBannerOverlayControls>;
