/*
 * Sends changes of the banner's look, of a game's settings and of single cards to the service, and
 * brings the cached records in line with the answers. All of them go through one lane, so a write
 * that reads first and then sends a whole object back isn't interleaved with another. The look and
 * the secret belong to the overlay's record, the rest to the state of one game.
 */
import type { BannerMappingOverride } from '#shared/banner/banner-overlay.ts';
import type { BannerStyle, BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { bannerStyleV2Of, withBannerStyleV2 } from '#shared/banner/banner-style.ts';
import { ok } from '#shared/result.ts';
import { api } from './api.ts';
import type { BannerGame } from './banner-overlay.ts';
import { bannerOverlayOpts, overlayRecord } from './banner-overlay.ts';
import { unwrapIpc } from './ipc-error.ts';
import { queryClient } from './query-client.ts';
import { bannerOverlayKeys } from './query-keys.ts';
import { unlessLeaving } from './saving/lanes.ts';
import { recordWrite, useRecordWrite } from './saving/record-write.ts';

export type StylePatch = Partial<BannerStyleV2>;
export type CardPatch = Pick<BannerMappingOverride, 'textOverride' | 'showOnBanner' | 'showText'>;
export type StyleChange = { bannerOverlayId: string; patch: StylePatch };
export type CardChange = BannerGame & { mappingId: string } & CardPatch;

const { lane } = overlayRecord;
const gameKey = ({ bannerOverlayId, gameId }: BannerGame) =>
  bannerOverlayOpts.gameState(bannerOverlayId, gameId).queryKey;

/**
 * The patch goes over the complete stored look: a stored font "Bangers" and a patch of only
 * `layout` give a look with both.
 */
const patchedStyle = (stored: BannerStyle | null, patch: StylePatch): BannerStyle =>
  withBannerStyleV2(stored, { ...bannerStyleV2Of(stored), ...patch });

/**
 * The service takes only the whole look, which is built from what is stored when the write's turn comes. That is read past
 * the cache: the press that brings the window to the front comes before the cache has another computer's look.
 */
export const writeBannerStyle = recordWrite({
  ...overlayRecord,
  async send({ bannerOverlayId, patch }: StyleChange, stored) {
    // Falsy when nothing is cached yet; there is then nothing to fall back on.
    const cached = stored && ok(stored);
    // As the window closes there is no time for a read, so the cached look stands in for its
    // answer.
    const read = await unlessLeaving(api.getBannerOverlay(), cached);
    // A failed read also falls back on the cache. Without one, the read's own failure is unwrapped
    // and the write fails with it, rather than saving a look built from nothing.
    const { bannerOverlay } = unwrapIpc(read.ok ? read : (cached ?? read));
    const style = patchedStyle(bannerOverlay.styleConfig, patch);
    return api.updateBannerOverlayStyle({ bannerOverlayId, style });
  },
  // Uses the same merge as `send`, so the look shown meanwhile is built by the same rule as the
  // one sent.
  optimistic: ({ bannerOverlay, obsUrl }, { patch }) => ({
    bannerOverlay: { ...bannerOverlay, styleConfig: patchedStyle(bannerOverlay.styleConfig, patch) },
    obsUrl,
  }),
  // Only the overlay is replaced; the cached `obsUrl` stays.
  answered: (record, { bannerOverlay }) => ({ ...record, bannerOverlay }),
  stale: () => [bannerOverlayKeys.all],
});

/** The service takes only a game's whole settings. They are read past the cache, where an older read may be under way. */
export const writeBannerGameEnabled = recordWrite({
  lane,
  key: (change: BannerGame & { enabled: boolean }) => gameKey(change),
  async send({ enabled, ...game }) {
    // A failed read ends the write here. Going on with empty settings would wipe the game's order
    // and overrides.
    const { settings } = unwrapIpc(await api.getBannerOverlayGameState(game)).state;
    // A game without stored settings starts from an empty order and no overrides.
    const { mappingOrder = [], mappingOverrides = {} } = settings ?? {};
    return api.updateBannerOverlayGameSettings({ ...game, enabled, mappingOrder, mappingOverrides });
  },
  answered: (_, answer) => answer,
});

export const writeBannerCard = recordWrite({
  lane,
  key: (change: CardChange) => gameKey(change),
  send: (change) => api.updateBannerOverlayMappingOverride(change),
  answered: (_, answer) => answer,
  stale: () => [bannerOverlayKeys.all],
});

const rotateSecret = recordWrite({
  ...overlayRecord,
  send: (overlayId: string) => api.rotateBannerOverlaySecret(overlayId),
  // A new secret comes with a new URL, so both are replaced together.
  answered: (_, { bannerOverlay, url }) => ({ bannerOverlay, obsUrl: url }),
});

export const useRotateBannerOverlaySecret = () =>
  useRecordWrite(
    async (overlayId: string) => {
      const { url } = await rotateSecret(overlayId);
      // The URL is cached under a key of its own as well, which would otherwise go on showing the
      // old one. Not reached when the rotation fails.
      queryClient.setQueryData(bannerOverlayOpts.obsUrl(overlayId).queryKey, { url });
    },
    { showsOwnErrors: true },
  );
