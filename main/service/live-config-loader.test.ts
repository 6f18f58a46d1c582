import { expect, test, vi } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import type { LiveConfigOptions } from './live-config-loader.ts';
import { createLiveConfigLoader } from './live-config-loader.ts';

const DOWN = fail('NETWORK_ERROR', 'down');

function setUp(options: Partial<LiveConfigOptions<string>> = {}) {
  const clock = virtualClock();
  const requests: ((answer: ApiResult) => void)[] = [];
  const session = { isLive: false, unavailable: false, applied: [] as (string | null)[] };
  const log = vi.fn();
  const loader = createLiveConfigLoader({
    get: () => new Promise((resolve) => requests.push(resolve)),
    path: '/live-config',
    clean: (answer) => String(answer).trim(),
    isLive: () => session.isLive,
    apply: (config) => session.applied.push(config),
    setUnavailable: (next) => {
      session.unavailable = next;
    },
    log,
    logTexts: { failed: 'failed', recovered: 'recovered' },
    clock,
    ...options,
  });
  const answer = async (result: ApiResult, index = requests.length - 1) => {
    requests[index]?.(result);
    await clock.advance(0);
  };
  const goLive = async (result: ApiResult) => {
    const loaded = loader.load();
    await answer(result);
    session.isLive = true;
    loader.refreshIfStale();
    return loaded;
  };
  return { loader, clock, requests, session, log, answer, goLive };
}

test('a failed go-live is retried on the ladder until it loads', async () => {
  const { clock, requests, session, log, answer, goLive } = setUp();
  expect(await goLive(DOWN)).toBeNull();
  for (const [index, delay] of [5000, 15_000, 30_000, 60_000, 60_000].entries()) {
    await answer(DOWN);
    await clock.advance(delay - 1);
    expect(requests).toHaveLength(index + 1);
    await clock.advance(1);
    expect(requests).toHaveLength(index + 2);
  }
  expect(session.unavailable).toBe(true);
  await answer(ok(' rules '));
  expect(session).toMatchObject({ unavailable: false, applied: ['rules'] });
  expect(log.mock.calls.map(([, text]) => text)).toEqual(['failed', 'recovered']);
});

test.each([
  ['missing', DOWN, false, 3],
  ['failed', DOWN, true, 3],
  ['missing', fail('NOT_FOUND', ''), false, 2],
  ['failed', fail('NOT_FOUND', ''), true, 2],
] as const)(
  'a failed reload keeps the configuration: %s, %o',
  async (unavailableWhen, failure, marked, sent) => {
    const { loader, clock, requests, session, answer, goLive } = setUp({ unavailableWhen });
    await goLive(ok('rules'));
    void loader.refresh();
    await answer(failure);
    await clock.advance(5000);
    expect(session).toMatchObject({ unavailable: marked, applied: [] });
    expect(requests).toHaveLength(sent);
  },
);

test('a retry that fires after the session asks nothing and clears the mark', async () => {
  const { clock, requests, session, goLive } = setUp();
  await goLive(DOWN);
  session.isLive = false;
  await clock.advance(60_000);
  expect(requests).toHaveLength(1);
  expect(session.unavailable).toBe(false);
});

test.each([
  [ok('new'), 'new', 2],
  [DOWN, 'old', 3],
])('a save during the go-live fetch is caught up with: %o', async (second, loaded, sent) => {
  const { loader, requests, session, answer } = setUp();
  const loading = loader.load();
  await loader.refresh();
  await answer(ok('old'));
  await answer(second);
  expect(await loading).toBe(loaded);
  session.isLive = true;
  loader.refreshIfStale();
  expect(requests).toHaveLength(sent);
});

test('only the newest reload counts, and a caller can wait for it', async () => {
  const { loader, session, answer, goLive } = setUp();
  await goLive(ok('first'));
  void loader.refresh();
  const seen = loader.reloaded().then(() => [...session.applied]);
  void loader.refresh();
  await answer(ok('outdated'), 1);
  await answer(ok('newest'), 2);
  expect(await seen).toEqual(['newest']);

  void loader.refresh();
  loader.supersede();
  await answer(ok('before the switch'));
  expect(session.applied).toEqual(['newest']);
});

test('switched off, it asks nothing and applies null', async () => {
  const { loader, requests, session, goLive } = setUp({ isEnabled: () => false });
  expect(await goLive(ok('rules'))).toBeNull();
  await loader.refresh();
  expect(requests).toEqual([]);
  expect(session.applied).toEqual([null]);
});
