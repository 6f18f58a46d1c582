/*
 * Shows the gift and trigger pickers and the rules for one live platform, chosen at the top and
 * passed down to them. `FlagSamples` does not depend on it.
 */
import { useState } from 'react';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LIVE_PLATFORMS } from '#shared/live/platforms.ts';
import { GiftPickerSamples, TriggerPickerSample } from '../gifts/pickers.tsx';
import { FlagSamples, RuleSamples } from '../gifts/rules.tsx';
import styles from '../picker-samples.module.css';

const PLATFORMS = LIVE_PLATFORMS.map((value) => ({ value, label: value }));

/** Gifts and triggers, with the service's catalogue. */
export default function Gifts() {
  // The gift pickers are keyed by platform and so start afresh after a switch; the others stay
  // mounted and only receive the new value.
  const [platform, setPlatform] = useState<LivePlatform>('tiktok');
  return (
    <div className={styles.page}>
      <Segmented label="Platform" size="small" options={PLATFORMS} value={platform} onChange={setPlatform} />
      <GiftPickerSamples key={platform} platform={platform} />
      <TriggerPickerSample platform={platform} cooldowns="none" />
      <TriggerPickerSample platform={platform} cooldowns="mapping" />
      <RuleSamples platform={platform} />
      <FlagSamples />
    </div>
  );
}
