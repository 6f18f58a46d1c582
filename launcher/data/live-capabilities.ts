import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import { useActivePlatform } from './live.ts';

/** What the streamer's platform can tell of its viewers. The live status only knows it after the first go-live. */
export const useLiveCapabilities = () => LIVE_CAPABILITIES[useActivePlatform()];
