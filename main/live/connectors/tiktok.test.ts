import type { AddressInfo } from 'node:net';
import type { Duplex } from 'node:stream';
import { expect, onTestFinished, test } from 'vitest';
import type { WebSocket } from 'ws';
import { WebSocketServer } from 'ws';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { newRelayResumeState } from './relay-frames.ts';
import { TikTokLiveConnector } from './tiktok.ts';

type Relay = (socket: WebSocket, count: number, raw: Duplex) => void;

async function connectorTo(
  relay: Relay,
  ticket: ApiResult = ok({ ticket: 't', provider: 'kvr' }),
  clock = virtualClock(),
) {
  const server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  const resumes: (string | undefined)[] = [];
  server.on('connection', (socket, { headers, socket: raw }) => {
    resumes.push(headers['x-relay-resume']?.toString());
    relay(socket, resumes.length, raw);
  });
  await new Promise((resolve) => server.once('listening', resolve));
  onTestFinished(() => {
    for (const socket of server.clients) socket.terminate();
    server.close();
  });
  const { port } = server.address() as AddressInfo;
  const resume = newRelayResumeState();
  const create = () => {
    const service = {
      API_BASE_URL: `http://127.0.0.1:${port}`,
      post: async () => ticket as ApiResult<never>,
    };
    const options = { handle: 'mira', sessionId: 's1', resume, service, clock, log: () => {} };
    const connector = new TikTokLiveConnector(options);
    const events: unknown[] = [];
    for (const event of ['gift', 'end', 'fatal', 'dropped', 'error'] as const) {
      connector.on(event, (payload) => events.push([event, payload]));
    }
    return { connector, events };
  };
  return { ...create(), create, clock, resumes, resume };
}

const frame = (type: string, fields = {}) => JSON.stringify({ protocolVersion: 1, type, ...fields });
const ready = (fields = {}) => frame('ready', { relayId: 'r1', resumed: false, ...fields });
/** Several messages as one piece of the stream. */
const framed = (...texts: string[]) =>
  Buffer.concat(texts.map((text) => Buffer.concat([Buffer.from([0x81, text.length]), Buffer.from(text)])));
const gift = (sequence: number) => frame('event', { event: 'gift', payload: { giftId: sequence }, sequence });

test('a new connector continues after the last event that was received', async () => {
  const { connector, events, create, resumes, resume } = await connectorTo((socket, count) => {
    socket.send(ready({ resumed: count > 1 }));
    if (count === 1) for (const sequence of [1, 3, 2]) socket.send(gift(sequence));
    socket.send('nonsense');
    socket.send(frame('event', { event: 'subscribe', payload: {} }));
  });
  await connector.connect();
  await expect.poll(() => events.length).toBe(3);
  connector.disconnect();
  const next = create();
  await next.connector.connect();
  expect(resumes).toEqual([undefined, 'r1.3']);
  expect(next.connector.resumed).toBe(true);
  expect(resume.lastSequence).toBe(3);
  next.connector.disconnect();
});

test('silence ends the connection once', async () => {
  const { connector, events, clock } = await connectorTo((socket) => socket.send(ready()));
  await connector.connect();
  await clock.advance(39_000);
  expect(events).toEqual([]);
  await clock.advance(60_000);
  expect(events).toEqual([['dropped', undefined]]);
});

test('silence is noticed in time though the clock was set back', async () => {
  const virtual = virtualClock();
  let setBackMs = 0;
  const clock = { ...virtual, now: () => virtual.now() - setBackMs };
  const { connector, events } = await connectorTo((socket) => socket.send(ready()), undefined, clock);
  await connector.connect();
  setBackMs = 3_600_000;
  await virtual.advance(50_000);
  expect(events).toEqual([['dropped', undefined]]);
});

test('a stream that ends before it begins is tried three times', async () => {
  const { connector, events, clock, resumes } = await connectorTo((socket) => {
    socket.send(frame('ended', { message: 'not live', retryable: true }));
  });
  const connecting = connector.connect().catch((error: Error) => error.message);
  for (const tries of [1, 2, 3]) {
    await expect.poll(() => resumes.length).toBe(tries);
    await expect
      .poll(() => clock.advance(3000).then(() => resumes.length > tries || events.length > 0))
      .toBe(true);
  }
  expect(await connecting).toBe('TikTok user not online');
  expect(events).toEqual([['end', undefined]]);
});

test('what comes in one piece with the beginning waits until the session knows of it', async () => {
  const { connector } = await connectorTo((_, count, raw) => {
    if (count === 1) raw.write(framed(ready(), frame('ended', { message: 'over', retryable: true })));
  });
  const order: string[] = [];
  const ended = new Promise<void>((resolve) => {
    connector.on('end', () => {
      order.push('ended');
      resolve();
    });
  });
  await connector.connect().then(() => order.push('connected'));
  await ended;
  expect(order).toEqual(['connected', 'ended']);
});

test('a refused ticket is final, a lost one is not', async () => {
  const refused = await connectorTo(() => {}, fail('LIVE_HANDLE_REQUIRED', 'Add your handle'));
  await expect(refused.connector.connect()).rejects.toThrow('Add your handle');
  expect(refused.events).toEqual([['fatal', 'Add your handle']]);
  const lost = await connectorTo(() => {}, fail('NETWORK_ERROR', 'fetch failed'));
  await expect(lost.connector.connect()).rejects.toThrow('fetch failed');
  expect(lost.events).toEqual([]);
});

test('a socket that breaks before it is ready is told in words that the window knows', async () => {
  const cut = await connectorTo((_socket, _count, raw) => raw.destroy());
  await expect(cut.connector.connect()).rejects.toThrow(LIVE_FAILURES.checkInternet);
  const garbled = await connectorTo((_socket, _count, raw) => raw.write('not a frame'));
  await expect(garbled.connector.connect()).rejects.toThrow(LIVE_FAILURES.checkInternet);
});

test('a connect that is called off ends at once and leaves no socket', async () => {
  const { connector, events, resumes } = await connectorTo(() => {});
  const connecting = connector.connect();
  await expect.poll(() => resumes.length).toBe(1);
  connector.disconnect();
  await expect(connecting).rejects.toThrow('Connection was cancelled');
  expect(events).toEqual([]);
});
