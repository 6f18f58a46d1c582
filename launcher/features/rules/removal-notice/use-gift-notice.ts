/*
 * Decides whether a page's removal notice is shown and offers two ways to put it away. Both
 * feature flags must be on, and the current run must not have been hidden here.
 */
import { useState } from 'react';
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useAckGiftNotice, useGiftRemovalNotice } from '#launcher/data/gift-notices.ts';
import type { GiftNotice, GiftNoticeScope } from '#shared/live/gift-notices.ts';

export const giftNoticeScopeForGame = (gameId: string): GiftNoticeScope => `game:${gameId}`;

export type GiftNoticeItem = GiftNotice['items'][number];

/** The notice of one page, until it is closed. */
export function useGiftNotice(scope: GiftNoticeScope) {
  const hasCatalogue = useFeatureFlag('gifts.regional-catalog');
  const hasNotices = useFeatureFlag('gifts.removal-notice-on-open');
  const { data } = useGiftRemovalNotice(scope, hasCatalogue && hasNotices);
  const ack = useAckGiftNotice();
  // Holds the run's id, not a mere yes or no, so a later run with another id shows up again.
  const [hiddenRun, setHiddenRun] = useState<string | null>(null);
  const runId = data?.runId ?? null;
  const isShown = hasCatalogue && hasNotices && runId !== null && runId !== hiddenRun;

  return {
    items: isShown ? (data?.items ?? []) : [],
    /** Only for now: who swaps one gift hasn't dealt with the others. */
    hide: () => setHiddenRun(runId),
    // Hides at once, without waiting for the acknowledgement to be stored.
    close() {
      setHiddenRun(runId);
      if (runId) ack.mutate({ scope, runId });
    },
  };
}
