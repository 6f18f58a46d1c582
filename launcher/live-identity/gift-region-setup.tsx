import type { TikTokRegion } from '#shared/tiktok-regions.ts';
import { Button } from '../kit/button.tsx';
import { useT } from '../kit/text.ts';
import { WelcomeSheet } from '../system/shell/welcome/welcome-sheet.tsx';

export interface GiftRegionSetupModalProps {
  /** The username is asked for as well. */
  needsUsername: boolean;
  regions: readonly TikTokRegion[];
  askedBefore: boolean;
  onComplete: () => void;
  /** The streamer's country isn't among the regions. */
  onUnlisted: () => void;
  onLater: () => void;
}

/** Asks from which country the streamer goes live: gifts differ by country. */
export function GiftRegionSetupModal({ needsUsername, onLater }: GiftRegionSetupModalProps) {
  const t = useT();
  return (
    <WelcomeSheet
      steps={needsUsername ? ['account', 'country'] : ['country']}
      icon="globe"
      title={t('Your country')}
      lede={t('Choosing it comes with one of the next updates.')}
      onEscape={onLater}
      buttons={<Button onClick={onLater}>{t('Later')}</Button>}
    />
  );
}
