/*
 * Drives the heartbeat with a virtual clock and queued answers, and checks the statuses, expiries
 * and connection resets that it reports. `heartbeatWith` builds it and collects its callbacks in
 * `seen`; `run` starts it and advances the clock to the last queued beat. Where beats have to
 * overlap, `server.hold` keeps their answers back until released.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { createSignInGeneration } from '../service/sign-in-generation.ts';
import { FeatureFlags } from './feature-flags.ts';
import { createHeartbeat } from './heartbeat.ts';
import { accountService } from './testing/account-service.ts';

const BEAT = '/api/presence/heartbeat';
const good = ok({});

function heartbeatWith(...beats: (string | ApiResult)[]) {
  const clock = virtualClock();
  // A string stands for a failure with that code. A good answer follows the queued ones.
  const server = accountService({
    [BEAT]: [...beats.map((beat) => (typeof beat === 'string' ? fail(beat, '') : beat)), good],
  });
  const seen = { statuses: [] as string[], expired: 0, resets: 0, transferring: false };
  const generation = createSignInGeneration();
  const heartbeat = createHeartbeat({
    service: server.service,
    presence: { describe: () => ({}) as never },
    flags: new FeatureFlags(server.service, clock),
    generation,
    onSessionExpired() {
      seen.expired += 1;
      heartbeat.stopHeartbeat();
    },
    onStatus: (status) => seen.statuses.push(status.state === 'ok' ? 'ok' : status.cause),
    dropConnections: async () => void seen.resets++,
    isTransferring: () => seen.transferring,
    clock,
    log: () => {},
  });
  /** The first beat leaves at the start, the others every 15 s. */
  const run = async (count = beats.length) => {
    heartbeat.startHeartbeat();
    // Three beats take two intervals, 30 seconds.
    await clock.advance((count - 1) * 15_000);
    await settled();
  };
  return { heartbeat, clock, server, seen, generation, run };
}

// Two refusals in a row expire the session, but a network error between them starts the count
// again. Once degraded, a new cause is reported at its first failure. FORBIDDEN neither counts as
// a failure nor clears one. The initial ok isn't reported, so it is missing from the statuses.
test.each<[string[], Partial<ReturnType<typeof heartbeatWith>['seen']>]>([
  [['UNAUTHORIZED', 'UNAUTHORIZED'], { expired: 1, statuses: [] }],
  [['UNAUTHORIZED', 'NETWORK_ERROR', 'UNAUTHORIZED'], { expired: 0, statuses: [] }],
  [['SERVER_ERROR', 'SERVER_ERROR', 'NETWORK_ERROR'], { statuses: ['server', 'net'], resets: 0 }],
  [['DB_ERROR', 'FORBIDDEN', 'DB_ERROR'], { statuses: ['server'] }],
  [['FORBIDDEN', 'FORBIDDEN', 'FORBIDDEN'], { statuses: [] }],
])('the beats %s', async (beats, expected) => {
  const { run, seen } = heartbeatWith(...beats);
  await run();
  expect(seen).toMatchObject(expected);
});

test('connections that hang are dropped, seldom, and never under an upload', async () => {
  // More failures than the test has beats, so no good answer comes in between.
  const { run, clock, server, seen } = heartbeatWith(...Array(60).fill('NETWORK_ERROR'));
  // The third failure is past the threshold of two, so the transfer alone holds the reset back.
  seen.transferring = true;
  await run(3);
  expect(seen.resets).toBe(0);
  seen.transferring = false;
  await clock.advance(15_000);
  expect(seen).toMatchObject({ resets: 1, statuses: ['net'] });
  // One more beat left at once, over a new connection.
  expect(server.count(BEAT)).toBe(5);
  // 299 seconds after the first reset the cooldown of 300 is still running; the next 15 bring a
  // beat after its end.
  await clock.advance(299_000);
  expect(seen.resets).toBe(1);
  await clock.advance(15_000);
  expect(seen.resets).toBe(2);
});

test('two beats that were refused in the same moment are one refusal', async () => {
  const { heartbeat, run, server, seen } = heartbeatWith(good, 'UNAUTHORIZED', 'UNAUTHORIZED');
  await run(1);
  // With the answers held, both beats leave before either refusal is counted. The second then adds
  // no strike, and one strike doesn't expire the session.
  const release = server.hold(BEAT);
  heartbeat.beatNow();
  heartbeat.beatNow();
  release();
  await settled();
  expect(seen.expired).toBe(0);
});

test('an answer to the beat of an earlier sign-in counts for nothing', async () => {
  // The first refusal is a strike, so the second would expire the session if the new generation
  // didn't void it.
  const { heartbeat, run, server, seen, generation } = heartbeatWith('UNAUTHORIZED', 'UNAUTHORIZED');
  await run(1);
  const release = server.hold(BEAT);
  heartbeat.beatNow();
  generation.grow();
  release();
  await settled();
  expect(seen.expired).toBe(0);
});

test('flags are read again once when the service has other ones', async () => {
  // Both beats name revision '1' while no flags are loaded, yet the flags are requested once.
  const { run, server, heartbeat } = heartbeatWith(ok({ flagsRevision: '1' }), ok({ flagsRevision: '1' }));
  await run();
  expect(server.count('/api/feature-flags')).toBe(1);
  heartbeat.stopHeartbeat();
  // Once stopped, `retry` returns the status without sending a beat: the count stays at the two
  // from `run`.
  expect(await heartbeat.retry()).toEqual({ state: 'ok' });
  expect(server.count(BEAT)).toBe(2);
});
