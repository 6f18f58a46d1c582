import type { AppBanner } from '#shared/app/content.ts';
import type { ChromeUpdateView } from './update-view.ts';

/** What the team announces. */
export type TeamBanner = AppBanner;

export interface NoticeState {
  /** The update that is to wait. */
  laterVersion: string | null;
  downloadHidden: boolean;
  failDismissed: string | null;
  /** The streamer asked for the update's notice. */
  promoted: boolean;
  /** Newest first; they outlive the window. */
  dismissedBanners: readonly string[];
  /** How many top bars there are: without one, the update's notice floats. */
  bars: number;
}

export interface NoticeChoice {
  /** What the rail under the bar shows. */
  rail: 'update' | 'banner' | null;
  /** The update as a small chip, while the rail is taken or was put away. */
  chip: ChromeUpdateView | null;
}

/** A type that the service has added since counts as a plain piece of news. */
export const bannerTone = (type: string): TeamBanner['type'] =>
  type === 'critical' || type === 'warning' ? type : 'info';

// The lowest has the rail.
const UPDATE_RANKS = { failed: 1, ready: 2, downloading: 5 };
const BANNER_RANKS = { critical: 0, warning: 3, info: 4 };
const PROMOTED = -1;

function wasPutAway(update: ChromeUpdateView, state: NoticeState): boolean {
  if (update.kind === 'failed') return update.message === state.failDismissed;
  return update.kind === 'ready' ? update.version === state.laterVersion : state.downloadHidden;
}

function updateRank(update: ChromeUpdateView | null, state: NoticeState): number | null {
  if (!update || wasPutAway(update, state)) return null;
  return state.promoted ? PROMOTED : UPDATE_RANKS[update.kind];
}

function bannerRank(banner: TeamBanner | null, { dismissedBanners }: NoticeState): number | null {
  if (!banner?.message.trim() || dismissedBanners.includes(banner.message)) return null;
  return BANNER_RANKS[bannerTone(banner.type)];
}

/** One notice at a time, the weightiest first. */
export function pickNotice(
  update: ChromeUpdateView | null,
  banner: TeamBanner | null,
  state: NoticeState,
): NoticeChoice {
  const [updates, banners] = [updateRank(update, state), bannerRank(banner, state)];
  const updateWins = updates !== null && (banners === null || updates < banners);
  // Whoever closed a failure has read it.
  const isSettled = update?.kind === 'failed' && wasPutAway(update, state);
  return {
    rail: updateWins ? 'update' : banners === null ? null : 'banner',
    chip: updateWins || isSettled ? null : update,
  };
}
