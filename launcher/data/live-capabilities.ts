import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import { useLiveStatus } from './live.ts';

/** What the streamer's platform can tell of its viewers. */
export const useLiveCapabilities = () => useLiveStatus().data?.capabilities ?? LIVE_CAPABILITIES.tiktok;
