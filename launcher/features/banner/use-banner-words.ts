import { useMemo } from 'react';
import { useT, useTCatalog, useTGift } from '#launcher/kit/text.ts';
import type { StreamWords } from '#shared/stream-words.ts';

/** Labels cards in the streamer's language; a new object when it changes. */
export function useBannerWords(): StreamWords {
  const t = useT();
  const tCatalog = useTCatalog();
  const tGift = useTGift();
  return useMemo(() => ({ t, tCatalog, tGift }), [t, tCatalog, tGift]);
}
