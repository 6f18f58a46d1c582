/*
 * Reads one game's banner through several queries, lays the unsaved drafts over it and returns one
 * model with the result, the load flags and the edit callbacks. The overlay comes first, because
 * its id selects both the game state and the drafts. Style, settings and cards are then derived
 * from what was read plus the drafts. The callbacks write drafts only, and do nothing until the
 * read they depend on has data.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import {
  bannerSaves,
  draftBannerCard,
  draftBannerGameEnabled,
  draftBannerOrder,
  draftBannerStyle,
  draftedSettings,
  draftedStyle,
  useBannerDrafts,
} from '#launcher/data/banner-drafts.ts';
import { bannerOverlayOpts, useBannerOverlayGameStateQuery } from '#launcher/data/banner-overlay.ts';
import type { CardPatch, StylePatch } from '#launcher/data/banner-writes.ts';
import { useGameCommands } from '#launcher/data/games.ts';
import { useGifts, useTriggerMappings } from '#launcher/data/mappings.ts';
import { keptFresh } from '#launcher/data/query.ts';
import { useSaveQueue } from '#launcher/data/saving/save-queue.ts';
import { useBannerWords } from '#launcher/features/banner/use-banner-words.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { bannerItemsV2Of } from '#shared/banner/banner-state.ts';
import { editorCards } from './editor-cards.ts';

/** One game's banner with the unsaved edits on top, and the ways to edit it. */
export function useBannerEditor(gameId: string) {
  const mappings = useTriggerMappings(gameId).data;
  const commands = useGameCommands(gameId).data;
  const gifts = useGifts().data;
  const words = useBannerWords();
  const overlayRead = useQuery({ ...bannerOverlayOpts.current, ...keptFresh });
  const overlay = overlayRead.data?.bannerOverlay;
  const bannerOverlayId = overlay?.id;
  const stateRead = useBannerOverlayGameStateQuery(bannerOverlayId, gameId);
  const state = stateRead.data?.state;
  const drafts = useBannerDrafts(bannerOverlayId, gameId);
  const save = useSaveQueue(bannerSaves);

  const style = useMemo(
    () => draftedStyle(overlay?.styleConfig, drafts.style),
    [overlay?.styleConfig, drafts.style],
  );
  const settings = useMemo(
    () => draftedSettings(state?.settings, drafts.enabled, drafts.cards),
    [state?.settings, drafts.enabled, drafts.cards],
  );
  // Drafted card patches reach the cards through `settings`, while a drafted order is passed by
  // itself. Before the state is read, the item list is empty.
  const cards = useMemo(
    () =>
      editorCards(
        { gameId, mappings, commands, gifts, settings, words },
        state ? bannerItemsV2Of(state, mappings) : [],
        drafts.order,
      ),
    [gameId, mappings, commands, gifts, settings, words, state, drafts.order],
  );
  const visibleCards = useMemo(() => cards.filter(({ showOnBanner }) => showOnBanner), [cards]);

  // A failed refresh leaves what was read in use.
  const unavailable = !overlay && overlayRead.isError;
  // Needs an overlay, so it can't be true together with `unavailable`: without an overlay the
  // failure counts as the overlay's.
  const settingsLoadFailed = Boolean(overlay) && !state && stateRead.isError;

  // `canPersist` turns true with the overlay, before `loading` ends, so the style can be edited
  // while the cards are still on their way.
  return {
    canPersist: Boolean(overlay),
    settingsLoaded: Boolean(state),
    unavailable,
    settingsLoadFailed,
    loading: !state && !unavailable && !settingsLoadFailed,
    reload(): void {
      void overlayRead.refetch();
      // `refetch` runs a query even when it is disabled, so the state is asked for only once there
      // is an overlay id to ask with.
      if (overlay) void stateRead.refetch();
    },
    style,
    cards,
    visibleCards,
    gameEnabled: settings.enabled,
    save,
    updateStyle: useStableCallback((patch: StylePatch) => {
      if (bannerOverlayId) draftBannerStyle({ bannerOverlayId, patch });
    }),
    setGameEnabled: useStableCallback((enabled: boolean) => {
      if (bannerOverlayId) draftBannerGameEnabled({ bannerOverlayId, gameId }, enabled);
    }),
    reorderCards: useStableCallback((orderedIds: readonly string[], debounceMs: number = 0) => {
      // The order is drafted by game alone, without an overlay id. It waits for the state, since
      // until then there is no read list to put in order.
      if (state) draftBannerOrder(gameId, orderedIds, debounceMs);
    }),
    patchCard: useStableCallback((mappingId: string, patch: CardPatch, debounceMs: number = 0) => {
      if (bannerOverlayId) draftBannerCard({ bannerOverlayId, gameId, mappingId }, patch, debounceMs);
    }),
  };
}

export type BannerEditorModel = ReturnType<typeof useBannerEditor>;
