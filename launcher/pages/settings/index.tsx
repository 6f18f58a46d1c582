import { EmptyPage } from '#launcher/kit/page/page.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';

export interface QuietSettingsPageProps {
  userEmail: string;
  handle: string | null;
  availableGiftRegions: readonly TikTokRegion[];
  onUsernameUpdated: () => void;
  onShowChangelog: () => void;
  onBack: () => void;
  onOpenNews: () => void;
}

/** The account, this PC, and how sounds behave. */
export function QuietSettingsPage({ onBack }: QuietSettingsPageProps) {
  const t = useT();
  return <EmptyPage icon="settings" title={t('Settings')} onBack={onBack} />;
}
