import { useLiveStatus } from '#launcher/data/live.ts';

/** Connecting and reconnecting count as live. */
export const useIsLive = (): boolean => (useLiveStatus().data?.state ?? 'disconnected') !== 'disconnected';
