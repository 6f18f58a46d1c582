import { vi } from 'vitest';
import type { LiveStatus } from '#shared/live/session.ts';
import { fail, ok } from '#shared/result.ts';

type Listener<T> = (payload: T) => void;

/** What nearly every screen asks of the main process. Nobody is live, and the service can't be reached. */
export function screenBridge() {
  const liveListeners = new Set<Listener<LiveStatus>>();
  return {
    getAppVersion: async () => ({ version: '2.3.0', dev: false }),
    getLiveStatus: async () => ok({ state: 'disconnected' }),
    getLiveStats: async () => ok({ startedAt: null }),
    onLiveStats: () => () => {},
    onLiveStatus(listener: Listener<LiveStatus>) {
      liveListeners.add(listener);
      return () => liveListeners.delete(listener);
    },
    getBanner: vi.fn(async (): Promise<unknown> => fail('NETWORK_ERROR', 'fetch failed')),
    copyText: vi.fn(async () => ok({ success: true })),
    quitApp: vi.fn(),
    reportError: vi.fn(),
    /** What the main process would push. */
    goLive: (gameId?: string) => {
      for (const listener of liveListeners) listener({ state: 'connected', gameId } as LiveStatus);
    },
  };
}
