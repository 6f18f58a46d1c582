/*
 * Holds what the streamer has put off, closed or asked for, in one observable shared by the whole
 * window. Components change it through noticeActions, and useChromeNotices joins it with the
 * update's status and the team's banner to pick what to show. Dismissed banners are also written
 * to storage; the rest starts afresh on each load.
 */
import { useBanner } from '#launcher/data/media.ts';
import { useAutoUpdateStatus } from '#launcher/data/system.ts';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import { readStoredJson, writeStored } from '#launcher/kit/stored.ts';
import type { NoticeState } from './pick-notice.ts';
import { pickNotice } from './pick-notice.ts';
import { updateView } from './update-view.ts';

const DISMISSED_KEY = 'kvr:dismissedNotices';
const MAX_DISMISSED = 20;

function readDismissed(): string[] {
  const stored = readStoredJson(DISMISSED_KEY);
  // Stored data of another shape counts as nothing dismissed.
  return Array.isArray(stored) ? stored.filter((message) => typeof message === 'string') : [];
}

const noticeState = observable<NoticeState>({
  laterVersion: null,
  downloadHidden: false,
  failDismissed: null,
  promoted: false,
  dismissedBanners: readDismissed(),
  bars: 0,
});
const setNoticeState = (part: Partial<NoticeState>) => noticeState.set({ ...noticeState.get(), ...part });
export const useNoticeState = (): NoticeState => useObservable(noticeState);

export const noticeActions = {
  later: (version: string) => setNoticeState({ laterVersion: version, promoted: false }),
  hideDownload: () => setNoticeState({ downloadHidden: true, promoted: false }),
  closeFailure: (message: string) => setNoticeState({ failDismissed: message, promoted: false }),
  // Clears all that was put away, because pickNotice checks that before it looks at promoted.
  promote: () =>
    setNoticeState({ laterVersion: null, downloadHidden: false, failDismissed: null, promoted: true }),
  dismissBanner(message: string) {
    // A message dismissed again moves to the front instead of filling two places; past 20 the
    // oldest drops out.
    const others = noticeState.get().dismissedBanners.filter((other) => other !== message);
    const dismissedBanners = [message, ...others].slice(0, MAX_DISMISSED);
    writeStored(DISMISSED_KEY, JSON.stringify(dismissedBanners));
    setNoticeState({ dismissedBanners });
  },
  // Returns its own undo, which must run once for each mount to keep the count right.
  barMounted(): () => void {
    setNoticeState({ bars: noticeState.get().bars + 1 });
    return () => setNoticeState({ bars: noticeState.get().bars - 1 });
  },
};

export function useChromeNotices() {
  const update = updateView(useAutoUpdateStatus().data);
  const banner = useBanner().data ?? null;
  return { update, banner, ...pickNotice(update, banner, useNoticeState()) };
}
