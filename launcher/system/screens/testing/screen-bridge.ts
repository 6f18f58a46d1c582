import { vi } from 'vitest';
import { done, liveStatus } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { emptyLiveSessionStats } from '#shared/live/session.ts';
import { fail, ok } from '#shared/result.ts';

/** What nearly every screen asks of the main process. Nobody is live, and the service can't be reached. */
export const screenBridge = () =>
  ({
    getAppVersion: async () => ({ version: '2.3.0', dev: false }),
    getLiveStatus: async () => ok(liveStatus()),
    getLiveStats: async () => ok(emptyLiveSessionStats()),
    getBanner: vi.fn<Api['getBanner']>(async () => fail('NETWORK_ERROR', 'fetch failed')),
    copyText: vi.fn(async () => done),
    quitApp: vi.fn(),
    reportError: vi.fn<Api['reportError']>(),
  }) satisfies ApiStubs;
