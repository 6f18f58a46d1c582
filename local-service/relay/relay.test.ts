/*
 * Tests the live relay from the ticket to the closing of the socket. `goLive` starts a service
 * with a virtual clock and one session, and its `connect` fetches a ticket and opens a real
 * WebSocket. Since the sockets are real and only the service's time is virtual, tests wait for a
 * number of frames or for the close, and move the clock just for time limits. Most wait for the
 * ready frame first, so that the connection stands before anything is sent or cut.
 */
import { once } from 'node:events';
import { expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { startForTest } from '../testing/start.ts';

/**
 * One loose type for all kinds: a ready frame has relayId and resumed, an event has a sequence and
 * a payload.
 */
type Frame = { type: string; relayId?: string; resumed?: boolean; sequence?: number; payload?: unknown };

async function goLive(gameId: string | null = 'game-skyward-isles') {
  const clock = virtualClock();
  const { service, call } = await startForTest({ clock });
  const { data } = await call('POST /sessions/start', { gameId, deviceId: 'desktop_1', platform: 'tiktok' });
  const path = `/sessions/${data.session.id}`;

  async function connect(resume?: string) {
    // Each connection needs a fresh ticket, as a ticket opens only one.
    const { ticket } = (await call(`POST ${path}/live-relay-ticket`, {})).data;
    const headers = { authorization: `Bearer ${ticket}`, ...(resume && { 'x-relay-resume': resume }) };
    const socket = new WebSocket(`${service.origin.replace('http', 'ws')}/ws/live`, { headers });
    const frames: Frame[] = [];
    const waiting = new Set<() => void>();
    socket.on('message', (text) => {
      frames.push(JSON.parse(String(text)));
      for (const look of waiting) look();
    });
    // Node throws when an error event has no listener. Tests with failing connections look at
    // `closed` instead.
    socket.on('error', () => {});
    // Listens from the start, so a close that comes before a test awaits it isn't missed.
    const closed = new Promise<{ code: number; reason: string }>((resolve) => {
      socket.on('close', (code, reason) => resolve({ code, reason: String(reason) }));
    });
    /** Resolves as soon as that many frames have come. */
    const received = (count: number) =>
      new Promise<Frame[]>((resolve) => {
        const look = () => frames.length >= count && waiting.delete(look) && resolve(frames);
        waiting.add(look);
        // Covers frames that came earlier. It has to follow the add, because the promise resolves
        // only when `look` can remove itself from the set. The result is the live array and may
        // hold more frames than were asked for.
        look();
      });
    return { socket, ticket, received, closed };
  }
  return { clock, call, control: service.control, origin: service.origin, session: data.session, connect };
}

test('a combo tells its running total, and a repeated frame keeps its event id', async () => {
  const { control, connect } = await goLive();
  const { received } = await connect();
  await received(1);
  control.relay.gift('Rose', { count: 3, repeatFrames: true });
  // One ready frame and eight gift frames: a combo of three has the totals 1, 2, 3 and a closing
  // 3, and each is sent twice.
  const gifts = (await received(9)).slice(1).map((frame) => frame.payload as Record<string, unknown>);
  expect(gifts.map((gift) => [gift.repeatCount, gift.repeatEnd])).toEqual([
    [1, false],
    [1, false],
    [2, false],
    [2, false],
    [3, false],
    [3, false],
    [3, true],
    [3, true],
  ]);
  expect(new Set(gifts.map((gift) => gift.activityId)).size).toBe(1);
  // Four ids for eight frames: the repeated frame can be recognised by its event id, while the
  // activity id ties the whole combo together.
  expect(new Set(gifts.map((gift) => gift.eventId)).size).toBe(4);
});

test('a cut connection goes on after the last event that arrived', async () => {
  const { control, connect } = await goLive();
  const first = await connect();
  const [ready] = await first.received(1);
  control.relay.send('share', { user: null });
  await first.received(2);
  control.relay.cut();
  await first.closed;
  // Sent while nobody is connected; these become events 2 and 3 and have to be kept for the
  // return.
  control.relay.send('follow', { user: null });
  control.relay.send('share', { user: null });

  // The resume value is the relay id and the last sequence that arrived. The share was number 1,
  // so the stream goes on with 2.
  const second = await connect(`${ready?.relayId}.1`);
  const frames = await second.received(3);
  expect(frames[0]).toMatchObject({ type: 'ready', relayId: ready?.relayId, resumed: true });
  expect(frames.slice(1).map((frame) => frame.sequence)).toEqual([2, 3]);
});

test('after two minutes a lost stream begins anew', async () => {
  const { clock, control, connect } = await goLive();
  const first = await connect();
  const [ready] = await first.received(1);
  control.relay.cut();
  await first.closed;
  // Exactly the limit: at 120 000 ms the old relay is already gone.
  await clock.advance(120_000);
  const [again] = await (await connect(`${ready?.relayId}.0`)).received(1);
  expect(again).toMatchObject({ resumed: false });
  expect(again?.relayId).not.toBe(ready?.relayId);
});

test('a stream that was lost for some minutes goes on, and one of last night has ended', async () => {
  const { clock, call, control, session, connect } = await goLive();
  const ticket = () => call(`POST /sessions/${session.id}/live-relay-ticket`, {});
  const { received, closed } = await connect();
  await received(1);
  control.relay.cut();
  await closed;
  // After 59 minutes the session still gives out tickets; one more minute makes it an hour and
  // ends it. Asking for a ticket in between doesn't prolong it.
  await clock.advance(59 * 60_000);
  expect(await ticket()).toMatchObject({ ok: true });
  await clock.advance(60_000);
  expect(await ticket()).toMatchObject({ error: { code: 'SESSION_NOT_ACTIVE' } });
  expect(control.openSessions).toEqual([]);
});

test('the newer connection stays, and the stop says goodbye', async () => {
  const { call, session, connect } = await goLive();
  const older = await connect();
  await older.received(1);
  const newer = await connect();
  // WebSocket leaves the codes from 4000 to 4999 to applications, so a client can tell this from
  // the normal end, 1000.
  expect(await older.closed).toEqual({ code: 4000, reason: 'Superseded by a new connection' });
  await newer.received(1);
  await call('POST /sessions/stop', { sessionId: session.id });
  expect(await newer.closed).toEqual({ code: 1000, reason: 'Session stopped' });
});

test('a ticket opens one connection, within half a minute', async () => {
  const { clock, call, origin, session, connect } = await goLive();
  const used = await connect();
  await used.received(1);
  // This ticket is never used, so only its age can be the reason for its refusal.
  const { ticket: old } = (await call(`POST /sessions/${session.id}/live-relay-ticket`, {})).data;
  await clock.advance(30_000);
  for (const ticket of [used.ticket, old]) {
    const socket = new WebSocket(`${origin.replace('http', 'ws')}/ws/live`, {
      headers: { authorization: `Bearer ${ticket}` },
    });
    // `once` rejects when an error comes while it waits for another event, but resolves when the
    // error itself is asked for. The refused handshake arrives that way, with the status in its
    // message.
    const [error] = await once(socket, 'error');
    expect(String(error)).toContain('401');
  }
});

test('an end that was ordered before the connection comes instead of the ready frame', async () => {
  const { control, connect } = await goLive();
  control.relay.end({ message: 'LIVE has ended', retryable: true });
  const early = await connect();
  expect(await early.received(1)).toMatchObject([
    { type: 'ended', message: 'LIVE has ended', retryable: true },
  ]);
  await early.closed;
  // The ordered end is used up by one connection; the next gets its ready frame as usual.
  expect(await (await connect()).received(1)).toMatchObject([{ type: 'ready' }]);
});

test('a connection that never gets an answer doesn’t keep the service from going offline', async () => {
  const { control, connect } = await goLive();
  control.fault('/ws/live', { hang: true });
  const { closed } = await connect();
  const arrived = () => control.requests.some(({ path }) => path === '/ws/live');
  // The request must have reached the service before it goes offline, or no hanging connection
  // would be there to close.
  while (!arrived()) await settled();
  await control.offline(true);
  // 1006 means that the connection went away without a closing frame.
  expect((await closed).code).toBe(1006);
});

test('the practice audience plays some forty events a minute, until it is silenced', async () => {
  const { clock, control, connect } = await goLive();
  const { received } = await connect();
  await received(1);
  control.relay.audience(true);
  await clock.advance(60_000);
  control.relay.audience(false);
  await clock.advance(60_000);
  control.relay.send('follow', { user: null });
  const frames = await received(2);
  const last = frames.at(-1)?.sequence ?? 0;
  // Some forty are expected, but with the longest gap of 2250 ms only 26 actions fit into the
  // minute. The bound lies just below that, so it doesn't depend on the draw.
  expect(last).toBeGreaterThan(25);
});
