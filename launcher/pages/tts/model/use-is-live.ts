import { useLiveStatus } from '#launcher/data/live.ts';

export const useIsLive = (): boolean => useLiveStatus().data?.state === 'connected';
