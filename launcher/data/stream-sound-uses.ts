import { useQueries, useQuery } from '@tanstack/react-query';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import { api } from './api.ts';
import { useFeatureFlag } from './feature-flags.ts';
import { stableQuery } from './query.ts';
import { mediaKeys } from './query-keys.ts';

/** Read afresh each time: other pages edit these records, and don't know of these keys. */
const UNCACHED = { staleTime: 0, gcTime: 0 };

/** The prize entries and the overlays that play a sound of the library. */
export function useStreamSoundUses(soundId: string) {
  const hasPrizes = useFeatureFlag('lucky.widgets');
  const prizeReads = useQueries({
    queries: LUCKY_KINDS.map((kind) => ({
      ...stableQuery(mediaKeys.soundUses(kind), () => api.getLuckyProfiles({ kind })),
      ...UNCACHED,
      enabled: hasPrizes,
    })),
  });
  const overlayRead = useQuery({
    ...stableQuery(mediaKeys.soundUses('overlays'), () => api.getStreamOverlays()),
    ...UNCACHED,
  });
  const reads = [...prizeReads, overlayRead];

  const prizes = LUCKY_KINDS.map((kind, at) => {
    const entries = prizeReads[at]?.data?.profiles.flatMap((profile) => profile.entries) ?? [];
    return { kind, count: entries.filter(({ audioUploadId }) => audioUploadId === soundId).length };
  });
  return {
    prizes: prizes.filter(({ count }) => count > 0),
    overlays:
      overlayRead.data?.overlays.filter(
        ({ style }) => 'sound' in style && typeof style.sound === 'object' && style.sound?.id === soundId,
      ) ?? [],
    isChecking: reads.some(({ isFetching }) => isFetching),
    isIncomplete: reads.some(({ isError }) => isError),
  };
}
