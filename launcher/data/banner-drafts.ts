import { observable, useObservable } from '#launcher/kit/observable.ts';
import { projectBannerOrderOntoPlatforms } from '#shared/banner/banner-order.ts';
import type { BannerGameSettings } from '#shared/banner/banner-overlay.ts';
import type { BannerStyle } from '#shared/banner/banner-style.ts';
import { bannerStyleV2Of } from '#shared/banner/banner-style.ts';
import type { BannerGame } from './banner-overlay.ts';
import type { CardChange, CardPatch, StyleChange, StylePatch } from './banner-writes.ts';
import { writeBannerCard, writeBannerGameEnabled, writeBannerStyle } from './banner-writes.ts';
import { applyOrder, storeOrder } from './mapping-order.ts';
import { triggerMappingOpts } from './mappings.ts';
import { queryClient } from './query-client.ts';
import { useRecordWrite } from './saving/record-write.ts';
import { createSaveQueue } from './saving/save-queue.ts';
import { accountForgotten } from './sign-in.ts';

const STYLE_DEBOUNCE_MS = 550;

export const bannerSaves = createSaveQueue({ oneChain: true });

/** Unsaved members, by what they belong to. They outlive the editor, until they are saved or the sign-in ends. */
function createDrafts<Draft extends object>() {
  const state = observable<ReadonlyMap<string, Partial<Draft>>>(new Map());
  accountForgotten.on((cause) => cause === 'expiry' || state.set(new Map()));
  const get = (id: string) => state.get().get(id);

  function drop(id: string, isDropped: (name: keyof Draft) => boolean): void {
    const rest: Partial<Draft> = { ...get(id) };
    for (const name in rest) if (isDropped(name)) delete rest[name];
    const drafts = new Map(state.get()).set(id, rest);
    if (Object.keys(rest).length === 0) drafts.delete(id);
    state.set(drafts);
  }

  return {
    state,
    get,
    merge: (id: string, patch: Partial<Draft>) =>
      state.set(new Map(state.get()).set(id, { ...get(id), ...patch })),
    /** What was edited again while its save was under way stays. */
    saved: (id: string, sent: Partial<Draft>) => drop(id, (name) => get(id)?.[name] === sent[name]),
    /** A later change from elsewhere wins over what is still unsaved. */
    superseded: (id: string, change: Partial<Draft>) => drop(id, (name) => name in change),
  };
}

/** By overlay, game and gift event. */
const looks = createDrafts<StylePatch>();
const games = createDrafts<{ enabled: boolean; order: readonly string[] }>();
const cards = createDrafts<CardPatch>();

export function draftBannerStyle({ bannerOverlayId, patch }: StyleChange): void {
  looks.merge(bannerOverlayId, patch);
  bannerSaves.schedule('style', STYLE_DEBOUNCE_MS, async () => {
    const sent = looks.get(bannerOverlayId);
    if (!sent) return;
    await writeBannerStyle({ bannerOverlayId, patch: sent });
    looks.saved(bannerOverlayId, sent);
  });
}

export function draftBannerGameEnabled(game: BannerGame, enabled: boolean): void {
  games.merge(game.gameId, { enabled });
  bannerSaves.schedule(`enabled:${game.gameId}`, 0, async () => {
    const sent = games.get(game.gameId)?.enabled;
    if (sent === undefined) return;
    await writeBannerGameEnabled({ ...game, enabled: sent });
    games.saved(game.gameId, { enabled: sent });
  });
}

/** The cards' order is that of the game's gift events, which is stored platform by platform. */
export function draftBannerOrder(gameId: string, order: readonly string[], debounceMs: number): void {
  games.merge(gameId, { order });
  bannerSaves.schedule(`order:${gameId}`, debounceMs, async ({ isNewest }) => {
    const mappings = await queryClient.ensureQueryData(triggerMappingOpts.list(gameId));
    for (const { platform, orderedIds, changed } of projectBannerOrderOntoPlatforms(mappings, order)) {
      if (!isNewest()) return;
      if (!changed) continue;
      const request = { gameId, platform, orderedIds };
      applyOrder(request);
      await storeOrder(request);
    }
    games.saved(gameId, { order });
  });
}

export function draftBannerCard(
  card: BannerGame & { mappingId: string },
  patch: CardPatch,
  debounceMs: number,
): void {
  cards.merge(card.mappingId, patch);
  bannerSaves.schedule(`card:${card.mappingId}`, debounceMs, async () => {
    const sent = cards.get(card.mappingId);
    if (!sent) return;
    await writeBannerCard({ ...card, ...sent });
    cards.saved(card.mappingId, sent);
  });
}

/** Each member keeps its identity until it is edited or saved. */
export function useBannerDrafts(overlayId: string | undefined, gameId: string) {
  const style = useObservable(looks.state).get(overlayId ?? '');
  const game = useObservable(games.state).get(gameId);
  return { style, enabled: game?.enabled, order: game?.order, cards: useObservable(cards.state) };
}

/** The look as it will be once the draft is saved. */
export const draftedStyle = (stored: BannerStyle | null | undefined, patch: StylePatch | undefined) =>
  bannerStyleV2Of({ v2: { ...bannerStyleV2Of(stored), ...patch } });

/** A game's settings as they will be once the drafts are saved. */
export function draftedSettings(
  stored: BannerGameSettings | null | undefined,
  enabled: boolean | undefined,
  patches: ReadonlyMap<string, CardPatch>,
): BannerGameSettings {
  const mappingOverrides = { ...stored?.mappingOverrides };
  for (const [id, patch] of patches) mappingOverrides[id] = { ...mappingOverrides[id], ...patch };
  return { enabled: enabled ?? stored?.enabled ?? true, mappingOrder: [], mappingOverrides };
}

/** For a change outside the editor: sent at once, and taken back when it fails. */
export const useUpdateBannerOverlayStyle = () =>
  useRecordWrite((change: StyleChange) => {
    looks.superseded(change.bannerOverlayId, change.patch);
    return writeBannerStyle(change);
  });

/** For the gift-event window, which shows a failure itself. */
export const useUpdateBannerMappingOverride = () =>
  useRecordWrite(
    (change: CardChange) => {
      cards.superseded(change.mappingId, change);
      return writeBannerCard(change);
    },
    { showsOwnErrors: true },
  );
