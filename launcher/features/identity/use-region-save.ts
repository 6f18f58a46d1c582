/*
 * Saves the streaming country, and the username with it when one is given, then tells the owner
 * which way the setup ended. The view gets the save function, a busy flag and the error text.
 */
import { useState } from 'react';
import { useSetTikTokRegion } from '#launcher/data/gift-region.ts';
import { useSetLiveHandle } from '#launcher/data/live.ts';
import { useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { errorText } from '#shared/result.ts';

export interface RegionSetup {
  /** The username is asked for as well. */
  needsUsername: boolean;
  regions: readonly TikTokRegion[];
  askedBefore: boolean;
  onComplete: () => void;
  /** The streamer's country isn't among the regions. */
  onUnlisted: () => void;
}

/** After a success it stays saving, until the owner closes the setup. */
export function useRegionSave({ onComplete, onUnlisted }: Pick<RegionSetup, 'onComplete' | 'onUnlisted'>) {
  const t = useT();
  const { mutateAsync: setHandle } = useSetLiveHandle();
  const { mutateAsync: setRegion } = useSetTikTokRegion();
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState<string | null>(null);

  // A null code saves the standard list and ends in onUnlisted; a region's code ends in
  // onComplete.
  async function save(code: string | null, handle?: string) {
    setSaving(true);
    setError(null);
    try {
      // The username goes first. If it fails, the region isn't sent; if the region fails, the
      // username is already stored and a retry with the same arguments sends both again.
      if (handle) await setHandle({ platform: 'tiktok', handle });
      await setRegion(code);
      if (code) onComplete();
      else onUnlisted();
    } catch (failure) {
      setError(errorText(failure, t('Could not save your streaming country')));
      setSaving(false);
    }
  }
  return { save, isSaving, error };
}
