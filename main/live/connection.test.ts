/*
 * Runs whole sessions against scripted connectors and a virtual clock, to pin down when a lost
 * connection is retried, shown and given up. Each entry of `connects` plays one attempt, and the
 * last entry serves all later ones. A test connects, emits an event on the newest connector, moves
 * the clock and then reads the state, the pushed statuses or the number of connectors made. The
 * delays it advances by come from the reconnect policies, so a changed policy changes these sums.
 */
import { expect, test } from 'vitest';
import type { LiveStatus } from '#shared/live/session.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { RELAY_RECONNECT_POLICY } from './connectors/connector.ts';
import { liveSession } from './testing/live-session.ts';

const works = async () => {};
const breaks = async () => {
  throw new Error('no way through');
};
const states = (pushes: unknown[]) =>
  (pushes as LiveStatus[]).map(({ state, message }) => (message ? `${state}: ${message}` : state));

test('a drop that is repaired within five seconds is never shown', async () => {
  const session = liveSession({ connects: [works, works] });
  await session.connect();
  session.connectors[0]?.emit('dropped', undefined);
  await session.clock.advance(2000);
  expect(session.connectors).toHaveLength(2);
  expect(states(session.pushes('LIVE_STATUS')).at(-1)).toBe('connected');
  // The session does go through the reconnecting state here; what counts is that no such status
  // was pushed.
  expect(states(session.pushes('LIVE_STATUS')).join()).not.toContain('reconnecting');
});

test('a lost connection is given up after the last attempt', async () => {
  const session = liveSession({ connects: [works, breaks] });
  await session.connect();
  session.connectors[0]?.emit('dropped', undefined);
  // The default waits add up to 60,000 ms. This stops at 59,000, when four attempts have failed
  // and the fifth still waits.
  await session.clock.advance(2000 + 4000 + 8000 + 16_000 + 29_000);
  expect(session.manager.currentState).toBe('reconnecting');
  await session.clock.advance(1000);
  // One connector of the first connect and five of the attempts.
  expect(session.connectors).toHaveLength(6);
  // As after every contact with a mod.
  session.manager.notifyStatus();
  expect(states(session.pushes('LIVE_STATUS')).at(-1)).toBe(
    'disconnected: Connection lost after 5 reconnect attempts. Gifts no longer reach your game.',
  );
});

test('while the service is away no session is given up, and with its return gifts soon go on', async () => {
  let isBack = false;
  const logged: string[] = [];
  const session = liveSession({
    connects: [works, () => (isBack ? works() : breaks())],
    log: (_, message) => logged.push(message),
  });
  const { clock, connectors, manager } = session;
  await session.connect();
  connectors[0]?.emit('dropped', undefined);
  await clock.advance(20_000);
  // Attempts fell at 2, 6 and 14 seconds, so the fourth, due at 30, is already scheduled when the
  // service goes away.
  manager.serviceChanged({ state: 'degraded', cause: 'net', since: clock.now() });
  // Drops the lines of the first attempts, so that only what is logged during the outage of the
  // service is compared.
  logged.length = 0;
  await clock.advance(3_600_000);
  expect(manager.currentState).toBe('reconnecting');
  // The end of the attempt that was under way.
  expect(logged).toEqual(['Live: Reconnect attempt failed']);
  isBack = true;
  manager.serviceChanged({ state: 'ok' });
  // The return cancels the long wait under way and counts from one again, hence the first delay of
  // 2000 ms.
  await clock.advance(2000);
  expect(manager.currentState).toBe('connected');
});

test('a service that is back but takes nobody gets the whole policy again, and no more', async () => {
  const { clock, connect, connectors, manager } = liveSession({ connects: [works, breaks] });
  await connect();
  connectors[0]?.emit('dropped', undefined);
  manager.serviceChanged({ state: 'degraded', cause: 'server', since: 0 });
  await clock.advance(600_000);
  manager.serviceChanged({ state: 'ok' });
  // While the service was away, attempts went on without being counted: one after 2 seconds and
  // then one every 30. Only those made after its return are measured.
  const before = connectors.length;
  await clock.advance(2000 + 4000 + 8000 + 16_000 + 29_000);
  expect(manager.currentState).toBe('reconnecting');
  await clock.advance(1000);
  expect(manager.currentState).toBe('disconnected');
  expect(connectors.length - before).toBe(5);
});

test('the relay’s own policy is quick at first and ends with the outage’s second minute', async () => {
  const session = liveSession({ connects: [works, breaks] });
  const connecting = session.connect();
  // The policy is taken over from the connector when its connect settles, so it has to be set
  // while that is still under way.
  Object.assign(session.connectors[0] ?? {}, { reconnectPolicy: RELAY_RECONNECT_POLICY });
  await connecting;
  Object.assign(session.connectors[0] ?? {}, { reconnectPolicy: RELAY_RECONNECT_POLICY });
  session.connectors[0]?.emit('dropped', undefined);
  // Exactly `firstDropDelayMs`; enough only because the session's random source adds no jitter
  // here.
  await session.clock.advance(300);
  expect(session.connectors).toHaveLength(2);
  // Attempts that fail at once use up all twelve after 300 + 4000 + 10 × 5000 = 54,300 ms, so here
  // the attempt limit is reached before `maxElapsedMs`.
  await session.clock.advance(120_000);
  expect(session.manager.currentState).toBe('disconnected');
});

test('a machine that slept through an outage tries again for as long as any other', async () => {
  const virtual = virtualClock(0);
  let slept = 0;
  // Timers still run on virtual time; only the reading jumps, as on a machine that wakes up.
  const clock = { ...virtual, now: () => virtual.now() + slept };
  const breaksAfterSleep = () => {
    slept += 600_000;
    return breaks();
  };
  const { connect, connectors, manager } = liveSession({
    clock,
    connects: [works, breaks, breaksAfterSleep, breaks, works],
  });
  const connecting = connect();
  Object.assign(connectors[0] ?? {}, { reconnectPolicy: RELAY_RECONNECT_POLICY });
  await connecting;
  connectors[0]?.emit('dropped', undefined);
  // The first sleep falls into the wait before an attempt, the second into an attempt itself.
  // Either one, if counted, would exceed the policy's 120,000 ms and end the session before the
  // fourth attempt gets through.
  slept = 600_000;
  await virtual.advance(60_000);
  expect(manager.currentState).toBe('connected');
});

test('a stream that ended early is taken up again twice', async () => {
  const session = liveSession();
  await session.connect();
  // A successful reconnect doesn't reset the count of early ends, so the third one is final.
  for (let count = 0; count < 2; count++) {
    session.connectors.at(-1)?.emit('end', { retryable: true });
    await session.clock.advance(2000);
    expect(session.manager.currentState).toBe('connected');
  }
  session.connectors.at(-1)?.emit('end', { retryable: true });
  expect(states(session.pushes('LIVE_STATUS')).at(-1)).toBe('disconnected: Stream ended');
});

test('a failed connect leaves nothing behind and says why', async () => {
  const session = liveSession({ connects: [breaks] });
  await expect(session.connect()).rejects.toThrow('no way through');
  expect(states(session.pushes('LIVE_STATUS')).at(-1)).toBe('disconnected: no way through');
  expect(session.manager.sessionId).toBeNull();
});

test('whoever overtakes a connect owns the state', async () => {
  let letGo = () => {};
  const session = liveSession({ connects: [() => new Promise((resolve) => (letGo = resolve)), works] });
  const first = session.connect();
  // Lets the first connect get as far as its pending promise; before that `letGo` is still the
  // empty function.
  await session.clock.advance(1);
  const second = session.connect();
  // The first connect now succeeds, but too late: it must reject and leave the state to the
  // second.
  letGo();
  await expect(first).rejects.toThrow('Connection was cancelled');
  await second;
  expect(session.manager.currentState).toBe('connected');
  expect(session.connectors.map(({ connected }) => connected).at(-1)).toBe(true);
});
