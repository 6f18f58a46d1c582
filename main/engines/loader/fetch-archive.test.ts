import { expect, test, vi } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';
import { fetchPersistently } from './fetch-archive.ts';

async function download(failures: number) {
  const { host } = await testEngineHost();
  host.log = vi.fn();
  const clock = virtualClock();
  const stop = new AbortController();
  const startedAt = clock.now();
  const times: number[] = [];
  const outcome = fetchPersistently(
    {
      name: 'Loader',
      gameId: 'reef',
      facts: () => ({ url: 'https://x.example' }),
      explain: (detail) => `No loader — ${detail}. Try again.`,
      signal: stop.signal,
      clock,
    },
    async () => {
      times.push(clock.now() - startedAt);
      if (times.length > failures) return 'archive';
      throw new Error(`It stalled, ${times.length}. Check your connection and try again.`);
    },
  ).catch((error) => error);
  const levels = () => vi.mocked(host.log).mock.calls.map(([level]) => level);
  return { clock, stop, times, outcome, levels };
}

test('a busy host is asked three times', async () => {
  const lucky = await download(1);
  await lucky.clock.advance(1000);
  expect(await lucky.outcome).toBe('archive');
  expect(lucky.levels()).toEqual(['warn', 'info']);

  const { clock, outcome, times, levels } = await download(3);
  await clock.advance(4000);
  expect((await outcome).message).toBe('No loader — It stalled, 3. Try again.');
  expect(times).toEqual([0, 1000, 4000]);
  expect(levels()).toEqual(['warn', 'warn', 'error']);
});

test('a stopped operation doesn’t wait for the next attempt', async () => {
  const { clock, stop, outcome, times } = await download(3);
  await clock.advance(500);
  const reason = new Error('Took too long');
  stop.abort(reason);
  expect(await outcome).toBe(reason);
  expect(times).toHaveLength(1);
});
