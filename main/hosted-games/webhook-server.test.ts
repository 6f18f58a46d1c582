/*
 * Runs webhook servers on real loopback sockets, while the retry timer runs on a virtual clock.
 * `setUp` picks its port by occupying it and hands back the release, so a game opened before
 * `release` meets a busy port and one opened after it can bind. Events that reach a game land in
 * `heard` and changes of the port in `states`, both in order of arrival. Requests go through
 * `get`, which repeats them until a connection succeeds, so the tests need no signal that the
 * server is listening.
 */
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createWebhookServers, isLoopbackHost } from './webhook-server.ts';

/** Occupies a port until it is released. */
async function takePort(wanted = 0) {
  const server = createServer();
  await new Promise<void>((resolve, reject) => {
    // Port 0 lets the system choose a free one. A wanted port that is still bound rejects here,
    // which the port-sharing test uses to prove that it was closed.
    server.once('error', reject).listen(wanted, '127.0.0.1', resolve);
  });
  const { port } = server.address() as AddressInfo;
  return { port, release: () => new Promise((resolve) => server.close(resolve)) };
}

const commands = (port: number, gifts: Record<string, string>): GameCommand[] =>
  Object.entries(gifts).map(
    ([path, webhookGiftName]) =>
      ({ webhookUrl: `http://127.0.0.1:${port}/${path}`, webhookGiftName }) as GameCommand,
  );

/** Retries until the server listens. */
async function get(port: number, path: string, headers = {}): Promise<[number | undefined, string]> {
  // There is no limit of its own: if the server never listens, the test's timeout ends the loop.
  for (;;) {
    const answer = await new Promise<[number | undefined, string] | null>((resolve) => {
      // A `host` among the headers replaces the one Node would send, while the connection still
      // goes to 127.0.0.1. Without a shared agent, no pooled connection outlives its request.
      const asked = request({ port, path, headers, host: '127.0.0.1', agent: false }, (response) => {
        let body = '';
        response.on('data', (chunk) => {
          body += chunk;
        });
        response.on('end', () => resolve([response.statusCode, body]));
      });
      asked.on('error', () => resolve(null));
      asked.end();
    });
    if (answer) return answer;
  }
}

async function setUp(key?: string) {
  const { port, release } = await takePort();
  const clock = virtualClock();
  const { startInternalWebhookServer: start, portState } = createWebhookServers({
    log: () => {},
    clock,
    readKey: () => key,
  });
  const open = (name: string, gifts: Record<string, string>) => {
    const stop = start(
      port,
      commands(port, gifts),
      (event) => {
        // The name "fault" makes the sink throw before it records anything, which stands for a
        // game that can't take the event.
        if (event.username === 'fault') throw new Error('No window');
        heard.push(`${name}: ${event.type === 'gift' && event.giftName}`);
      },
      (state) => states.push(state),
    );
    // A test may have called `stop` itself by then; the second call finds no listener and does
    // nothing.
    onTestFinished(stop);
    return stop;
  };
  // Declared below `open`, yet set by the time it is used, as `open` can't be called before
  // `setUp` has returned.
  const heard: string[] = [];
  const states: string[] = [];
  return { port, release, clock, open, heard, states, portState };
}

test('a busy port is tried again until it is free', async () => {
  const { port, release, clock, open, heard, states, portState } = await setUp();
  open('game', { apple: 'Rose' });
  // The retry timer starts only after the system has refused the port.
  await new Promise((resolve) => setImmediate(resolve));
  expect(portState(port)).toBe('taken');
  await release();
  // The port must be free before this step: a second refusal would wait for another 5000 ms of
  // virtual time, which nothing here lets pass, and `get` would loop on.
  await clock.advance(5000);
  expect(await get(port, '/apple?name=Noor')).toEqual([200, '{"ok":true}']);
  expect(heard).toEqual(['game: Rose']);
  expect([states, portState(port)]).toEqual([['taken', 'ours'], 'ours']);
});

test('games on one port get their own events, and the newest those of an address that both have', async () => {
  const { port, release, open, heard } = await setUp();
  await release();
  const closeFirst = open('first', { apple: 'Rose', both: 'Lion' });
  const closeSecond = open('second', { wave: 'Galaxy', both: 'Lion' });
  // Sent one after another, since `heard` is compared in order. "/both" goes to the second game,
  // which was put at the front of the list; once that one is closed, the first gets it.
  for (const path of ['/apple', '/wave', '/both']) await get(port, path);
  closeSecond();
  await get(port, '/both');
  expect(await get(port, '/wave')).toEqual([404, 'not found']);
  expect(heard).toEqual(['first: Rose', 'second: Galaxy', 'second: Lion', 'first: Lion']);
  closeFirst();
  await (await takePort(port)).release();
});

test('only the application itself can send events', async () => {
  const { port, release, open, heard } = await setUp('secret');
  await release();
  open('game', { apple: 'Rose' });
  const refused: [string, object, number][] = [
    ['/apple?key=secret', { host: 'evil.example' }, 403],
    ['/apple?key=secret', { host: `127.0.0.1:${port + 1}` }, 403],
    ['/apple?key=secret', { origin: 'https://evil.example' }, 403],
    ['/apple?key=secret', { origin: 'null' }, 403],
    ['/apple?key=secret', { origin: 'http://localhost' }, 403],
    ['/apple?key=secret', { 'sec-fetch-site': 'cross-site' }, 403],
    ['/apple?key=secret', { 'sec-fetch-site': 'same-site' }, 403],
    ['/apple', {}, 404],
    ['/apple?key=guess', {}, 404],
    ['/apple?key=secret&name=fault', {}, 500],
  ];
  // The headers are part of the compared array so that a failure shows which row it was.
  for (const [path, headers, status] of refused)
    expect([headers, ...(await get(port, path, headers))]).toContain(status);
  expect(heard).toEqual([]);
  expect(await get(port, '/apple?key=secret', { 'sec-fetch-site': 'none' })).toEqual([200, '{"ok":true}']);
});

test.each<[string | undefined, boolean]>([
  ['LOCALHOST', true],
  ['127.0.0.1:7311', true],
  ['[::1]:7311', true],
  ['[::1]', true],
  ['localhost:7312', false],
  ['kelvori.example:7311', false],
  ['', false],
  [undefined, false],
])('a request to %s: %s', (host, expected) => {
  // In "[::1]" the last colon comes before the bracket, so it isn't taken for the start of a port.
  // A host without a port passes, but a port that is given must be 7311.
  expect(isLoopbackHost(host, 7311)).toBe(expected);
});
