import { useQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import { stableQuery } from './query.ts';
import { soundOverlapKeys } from './query-keys.ts';

const soundOverlapOpts = {
  settings: stableQuery(soundOverlapKeys.settings, () => api.getSoundOverlapSettings()),
};
const AGAIN_AFTER_MS = 30_000;
/** Only while somebody is signed in: each streamer has settings of their own. */
export const useSoundOverlapSettings = (isSignedIn = true) =>
  useQuery({
    ...soundOverlapOpts.settings,
    enabled: isSignedIn,
    // The stream needs the settings while the window is hidden, too.
    refetchInterval: ({ state }) => state.data === undefined && AGAIN_AFTER_MS,
    refetchIntervalInBackground: true,
  });
