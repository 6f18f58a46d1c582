/*
 * Chooses which questions and news lie over the shell after sign-in, once the flags have loaded.
 * The gift region setup excludes the other two layers, while the live handle question and the gift
 * news can be mounted together. What was closed is kept in local state, so it holds for as long as
 * the component stays mounted. Closing the gift news is also reported to the service.
 */
import { useState } from 'react';
import { api } from '#launcher/data/api.ts';
import { useFeatureFlag, useFlagsPending } from '#launcher/data/feature-flags.ts';
import type { GiftDrive } from '#launcher/features/rules/removal-notice/gift-row.tsx';
import { LayerItem } from './layer-item.tsx';
import { GiftCatalogChangeModal, GiftRegionSetupModal, LiveHandleModal } from './lazy-prompts.ts';
import type { ShellForPages } from './page-row.ts';
import type { useLibrary } from './use-shell.ts';

/**
 * The literal types let these values pass as page kinds to showPage. A new kind of drive other
 * than 'game' needs an entry here, because swapGift looks its page up by kind.
 */
const PAGE_OF_DRIVE = { sound: 'soundboard', jumpscare: 'jumpscare', webhook: 'webhooks' } as const;

interface Props {
  shell: ShellForPages;
  games: ReturnType<typeof useLibrary>['games'];
  /** The streamer wants to set the name under which they go live. */
  wantsHandle: boolean;
  onHandleDone: () => void;
}

/** Questions and news that come by themselves after sign-in, the country first. */
export function Prompts(props: Props) {
  // Which questions there are depends on the flags.
  return useFlagsPending() ? null : <DuePrompts {...props} />;
}

function DuePrompts({ shell, games, wantsHandle, onHandleDone }: Props) {
  const { account, handle, giftRegions, refreshAccount, showPage, openGame } = shell;
  const { giftSettings, giftCatalogChanges: changes, liveIdentities } = account;
  const isRegional = useFeatureFlag('gifts.regional-catalog');
  const tellsOnOpen = useFeatureFlag('gifts.removal-notice-on-open');

  // A new catalogue may ask again.
  const version = giftSettings?.catalogVersion ?? '';
  const [handledVersion, setHandledVersion] = useState<string | null>(null);
  const [handleDismissed, setHandleDismissed] = useState(false);
  const [closedRunId, setClosedRunId] = useState<string | null>(null);

  const tiktokHandle = liveIdentities.find(({ platform }) => platform === 'tiktok')?.handle;
  // An account without any live identity counts as a TikTok one. With only another platform
  // linked, the region is not asked for.
  const usesTikTokGifts = !liveIdentities.length || Boolean(tiktokHandle);
  const asksForRegion =
    isRegional &&
    usesTikTokGifts &&
    Boolean(giftSettings?.enabled && giftSettings.needsSetup) &&
    giftRegions.length > 0;
  // An open setup stays until it has reported: half-way through its save, the account needs it no more.
  const [regionWaits, setRegionWaits] = useState(false);
  // Setting state during render makes React render again before it draws the children, and the
  // check of regionWaits keeps that from looping. As handledVersion starts as null, even an empty
  // version counts as not handled yet.
  if (!regionWaits && asksForRegion && handledVersion !== version) setRegionWaits(true);

  const dismissHandle = () => {
    setHandleDismissed(true);
    onHandleDone();
  };
  // A failed layer ends here as well, and leaves handleDismissed alone, so the handle question can
  // still follow. Without the handled version, the next render would open the setup again while
  // the account still asks for it.
  const closeRegion = () => {
    setHandledVersion(version);
    setRegionWaits(false);
  };
  // The setup has asked for the username too, and that answer counts.
  const leaveRegion = () => {
    closeRegion();
    dismissHandle();
  };
  const finishRegion = () => {
    leaveRegion();
    refreshAccount();
  };

  // A setup that was put off still holds the news back, since asksForRegion stays true until the
  // account changes. A closed run stays hidden even if the account still carries it, and a run
  // with another id shows again.
  const news =
    isRegional && !tellsOnOpen && !asksForRegion && !regionWaits && changes?.runId !== closedRunId && changes
      ? changes
      : null;
  const closeNews = () => {
    if (!news) return;
    // Hidden first, so the sheet goes at once and stays away even when the report to the service
    // fails.
    setClosedRunId(news.runId);
    void api.markGiftCatalogSeen(news.runId).catch(() => {});
  };
  const swapGift = (drive: GiftDrive) => {
    // Only hidden: the other gifts may still want swapping.
    setClosedRunId(news?.runId ?? null);
    if (drive.kind !== 'game') return showPage(PAGE_OF_DRIVE[drive.kind]);
    // A game that is no longer in the catalogue can't be opened, so the library page takes its
    // place.
    const game = games.find(({ id }) => id === drive.gameId);
    if (game) openGame(game);
    else showPage('library');
  };

  return (
    <>
      {regionWaits && (
        <LayerItem name="gift region" onFailed={closeRegion}>
          <GiftRegionSetupModal
            needsUsername={!tiktokHandle}
            regions={giftRegions}
            askedBefore={Boolean(giftSettings.dismissedAt)}
            onComplete={finishRegion}
            onUnlisted={finishRegion}
            onLater={leaveRegion}
          />
        </LayerItem>
      )}
      {!regionWaits && (wantsHandle || (!handle && !handleDismissed)) && (
        <LayerItem name="live handle" wasOpened={wantsHandle} onFailed={dismissHandle}>
          <LiveHandleModal
            onComplete={() => {
              refreshAccount();
              dismissHandle();
            }}
            onSkip={dismissHandle}
            onOpenSettings={() => {
              onHandleDone();
              showPage('settings');
            }}
          />
        </LayerItem>
      )}
      {news && news.added.length + news.removed.length > 0 && (
        <LayerItem name="gift changes" onFailed={closeNews}>
          <GiftCatalogChangeModal
            added={news.added}
            removed={news.removed}
            onClose={closeNews}
            onSwapGift={swapGift}
          />
        </LayerItem>
      )}
    </>
  );
}
