/*
 * Shows the region select, the platform picker and, while Twitch is the chosen platform, its
 * sign-in panel. Region and platform are separate states of this page, and neither is saved here.
 */
import { useState } from 'react';
import { LivePlatformPicker } from '#launcher/features/identity/platform-picker.tsx';
import { TikTokRegionSelect } from '#launcher/features/identity/region-select.tsx';
import { TwitchAuthPanel } from '#launcher/features/identity/twitch-auth-panel.tsx';
import { Card } from '#launcher/kit/card.tsx';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LIVE_PLATFORMS } from '#shared/live/platforms.ts';

/** The pieces of the username and country sheets that stay hidden while only TikTok is offered. */
export default function Identity() {
  // Starting on Twitch makes the panel visible at once; another choice unmounts it.
  const [platform, setPlatform] = useState<LivePlatform>('twitch');
  const [region, setRegion] = useState('');
  return (
    <Card title="Live identity">
      <TikTokRegionSelect value={region} onChange={setRegion} onNotListed={() => setRegion('')} />
      <LivePlatformPicker value={platform} onChange={setPlatform} platforms={LIVE_PLATFORMS} />
      {platform === 'twitch' && <TwitchAuthPanel />}
    </Card>
  );
}
