import { useState } from 'react';
import { useSetTikTokRegion } from '#launcher/data/gift-region.ts';
import { useSetLiveHandle } from '#launcher/data/live.ts';
import { readStoredJson, writeStored } from '#launcher/kit/stored.ts';
import { useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { useWelcomeStep } from '../welcome/use-welcome-step.ts';
import { QuietHandleFirst } from './handle-first.tsx';
import { QuietRegion } from './region-sheet.tsx';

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

const SEEN_KEY = 'kvr:giftRegionsSeen';

/** What was on offer when the streamer last said that their country isn't there. */
function readSeenRegions(): string[] | null {
  const stored = readStoredJson(SEEN_KEY);
  return Array.isArray(stored) ? stored.filter((code) => typeof code === 'string') : null;
}
const writeSeenRegions = (codes: readonly string[]) => writeStored(SEEN_KEY, JSON.stringify(codes));

/** Asks from which country the streamer goes live: gifts differ by country. */
export function GiftRegionSetupModal(props: GiftRegionSetupModalProps) {
  const { regions, askedBefore, onComplete, onUnlisted, onLater } = props;
  const t = useT();
  // A name that is saved on the way changes nothing about the steps.
  const [steps] = useState(() =>
    props.needsUsername ? (['account', 'country'] as const) : (['country'] as const),
  );
  const queue = useWelcomeStep(steps);
  const { mutateAsync: setHandle } = useSetLiveHandle();
  const { mutateAsync: setRegion } = useSetTikTokRegion();
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);

  async function save(code: string | null) {
    setSaving(true);
    setError(null);
    try {
      await setRegion(code);
      if (code) return onComplete();
      writeSeenRegions(regions.map((region) => region.code));
      onUnlisted();
    } catch (failure) {
      setError((failure instanceof Error && failure.message) || t('Could not save your streaming country'));
      setSaving(false);
    }
  }

  if (!queue.active) return null;
  if (queue.kind === 'account')
    return (
      <QuietHandleFirst
        queue={queue}
        continues
        onSave={async (identity) => {
          await setHandle(identity);
          queue.finish('account');
        }}
        onLater={() => queue.finish('account')}
      />
    );
  return (
    <QuietRegion
      queue={queue}
      regions={regions}
      askedBefore={askedBefore}
      seen={askedBefore ? readSeenRegions() : null}
      isSaving={isSaving}
      error={error}
      onUse={(code) => void save(code)}
      onLater={() => {
        queue.finish('country');
        onLater();
      }}
    />
  );
}
