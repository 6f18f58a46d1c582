/*
 * Puts the settings page together: a backdrop, a head with the save status, a hero, and three
 * panels. It gathers the platform, games and gift catalogue here and hands them down, so the hero
 * and the overlap panel work from the same ordered gifts. Saving isn't started here; the page only
 * watches the shared save queue and offers its retry.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useActivePlatform } from '#launcher/data/live.ts';
import { giftOpts } from '#launcher/data/mappings.ts';
import { useSaveQueue } from '#launcher/data/saving/save-queue.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { AccountPanel } from './account/account-panel.tsx';
import { DevicePanel } from './device/device-panel.tsx';
import { Hero } from './hero/hero.tsx';
import { orderGifts } from './order-gifts.ts';
import { OverlapPanel } from './overlap/overlap-panel.tsx';
import { settingsSaves } from './saves.ts';
import styles from './settings.module.css';

/**
 * What the page can't find out for itself. The two callbacks leave navigation to the owner.
 */
export interface QuietSettingsPageProps {
  userEmail: string;
  handle: string | null;
  availableGiftRegions: readonly TikTokRegion[];
  onBack: () => void;
  onOpenNews: () => void;
}

/** The account, this PC, and how sounds behave. Every choice saves itself. */
export function QuietSettingsPage(props: QuietSettingsPageProps) {
  const { userEmail, handle, availableGiftRegions, onBack, onOpenNews } = props;
  const t = useT();
  const platform = useActivePlatform();
  // The live game only chooses the backdrop, while the library fills the hero.
  const { liveGame, libraryGames } = useLiveGame();
  const { data: catalogue } = useQuery(giftOpts.list(platform));
  // The catalogue is undefined until it has loaded, which gives an empty list. The memo matters
  // further down: orderGifts returns a new array on each call, and the overlap drawing recomputes
  // its slots whenever the array changes.
  const gifts = useMemo(() => orderGifts(catalogue ?? []), [catalogue]);
  // Can come back empty, in which case the page has no backdrop.
  const art = wideArt(liveGame);
  // The overlap panel checks this same queue before it refreshes its settings, so the chip and
  // that check agree on whether a save is running.
  const { status, retry } = useSaveQueue(settingsSaves);

  return (
    <div className={styles.page} data-fills-window>
      {art && <Backdrop src={art} />}
      <div className={styles.screen}>
        <PageHead
          className={styles.head}
          title={t('Settings')}
          lede={t('Your account, this PC, and how sounds behave when gifts pile up.')}
          onBack={onBack}
        >
          <SaveStatus
            look="chip"
            status={status}
            words={{ saved: t('Saved'), error: t("Couldn't save") }}
            hint={t('Changes save by themselves')}
            onRetry={retry}
          />
        </PageHead>
        <Hero
          platform={platform}
          handle={handle}
          regions={availableGiftRegions}
          gifts={gifts}
          games={libraryGames}
        />
        <div className={styles.columns}>
          <AccountPanel email={userEmail} />
          <DevicePanel onWhatsNew={onOpenNews} />
          <OverlapPanel gifts={gifts} />
        </div>
      </div>
    </div>
  );
}
