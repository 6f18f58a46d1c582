import { useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyProfilesResult } from '#shared/lucky/records.ts';
import { useFeatureFlag } from './feature-flags.ts';
import { luckyOpts } from './lucky.ts';
import { useStreamOverlays } from './stream-overlays.ts';

function prizesPlaying(soundId: string, kind: LuckyKind, stored: LuckyProfilesResult | undefined) {
  const entries = stored?.profiles.flatMap((profile) => profile.entries) ?? [];
  const count = entries.filter(({ audioUploadId }) => audioUploadId === soundId).length;
  return count ? [{ kind, count }] : [];
}

/** `usesOf` finds the prize entries and the overlays that play a sound of the library. */
export function useStreamSoundUses() {
  // The question before a deletion reads them afresh.
  const prizeRead = { enabled: useFeatureFlag('lucky.widgets'), staleTime: 0 };
  const wheel = useQuery({ ...luckyOpts.profiles('wheel'), ...prizeRead });
  const cards = useQuery({ ...luckyOpts.profiles('cards'), ...prizeRead });
  const overlays = useStreamOverlays();
  const reads = [wheel, cards, overlays];

  const usesOf = useCallback(
    (soundId: string) => ({
      prizes: [
        ...prizesPlaying(soundId, 'wheel', wheel.data),
        ...prizesPlaying(soundId, 'cards', cards.data),
      ],
      overlays:
        overlays.data?.overlays.filter(
          ({ style }) => 'sound' in style && typeof style.sound === 'object' && style.sound?.id === soundId,
        ) ?? [],
    }),
    [wheel.data, cards.data, overlays.data],
  );
  return {
    usesOf,
    isChecking: reads.some(({ isFetching }) => isFetching),
    isIncomplete: reads.some(({ isError }) => isError),
  };
}

export type StreamSoundUses = ReturnType<ReturnType<typeof useStreamSoundUses>['usesOf']>;
