/*
 * Times gifts from the relay through the application to the mod, against gifts that pass through a
 * small forwarding process. Both roads use one clock and take turns, so that their gifts don't
 * compete. A gift's number links its departure to its arrival: the bare road carries it in the
 * request's path, the application in the viewer's name.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { onTestFinished, test } from 'vitest';
import { WebSocketServer } from 'ws';
import { startApp, until } from '#e2e/harness/app.ts';
import { wait } from '#shared/clock.ts';
import { giftFrame, viewer } from './audience.ts';
import { reportTimes } from './figure.ts';
import { preciseClock as clock } from './precise-clock.ts';
import { serve } from './serve.ts';

/** Enough that the 99th percentile is more than one unlucky gift. */
const GIFTS = 500;
/** Long enough for a gift to arrive before the next one is sent. */
const GAP_MS = 20;

/** A relay and a mod with only `bare-forwarder.mjs` between them. */
async function bareRoad() {
  const arrivals: number[] = [];
  const modOrigin = await serve((request, response) => {
    // The body is read to its end first, so an arrival means the whole request. A request for
    // "/12" fills `arrivals[12]`.
    request.resume().on('end', () => {
      arrivals[Number(request.url?.slice(1))] = clock.now();
      response.end('{}');
    });
  });
  const relay = new WebSocketServer({ host: '127.0.0.1', port: 0 });
  // With port 0 the system picks a free port, which is known only from here on.
  await once(relay, 'listening');
  const relayUrl = `ws://127.0.0.1:${(relay.address() as AddressInfo).port}`;
  const child = spawn(process.execPath, ['bench/bare-forwarder.mjs', relayUrl, modOrigin], {
    stdio: 'inherit',
  });
  onTestFinished(() => {
    child.kill();
    relay.close();
  });
  // `send` reaches only the clients connected at that moment, so the child has to be there before
  // the first gift.
  await once(relay, 'connection');
  const send = (n: number) =>
    relay.clients.forEach((client) => void client.send(giftFrame(n, 'rose', viewer(n))));
  return { arrivals, send };
}

/** More plays than the measurement lasts, and fewer than a queue holds. */
const PLAYS = 20;
/** For the other rules that those gifts fire. */
const SETTLE_MS = 1000;

test.for([
  ['from the relay to the mod', []],
  ['while the wheel and the cards are busy', ['Lucky Clover', 'Card Trick']],
] as const)('%s', async ([, pickerGifts], context) => {
  const { control, screen } = await startApp({ clock, signedIn: true });
  await screen.press('Go LIVE');
  await screen.modConnected();
  const bare = await bareRoad();
  // The first case has no such gifts, so nothing is queued and its road is measured undisturbed.
  for (let n = 0; n < PLAYS; n++) for (const gift of pickerGifts) control.relay.gift(gift);
  await wait(clock, SETTLE_MS);

  const sent: number[] = [];
  const sentBare: number[] = [];
  for (let n = 0; n < GIFTS; n++) {
    // Taken before the gift is sent, so that the sending itself is part of the time.
    sent.push(clock.now());
    control.relay.gift('Hand Hearts', { user: viewer(n) });
    await wait(clock, GAP_MS);
    sentBare.push(clock.now());
    bare.send(n);
    await wait(clock, GAP_MS);
  }

  // Leaves out commands that other gifts have caused, as only this test's viewers have such names.
  const named = () =>
    control
      .mod('game-skyward-isles')
      .commands.filter(({ params }) => String(params.name).startsWith('Viewer '));
  await until('the last gift', () => named().length >= GIFTS && bare.arrivals.length >= GIFTS);
  // "Viewer 12" left at `sent[12]`, whatever the order of arrival.
  const times = named().map(({ at, params }) => at - (sent[Number(String(params.name).split(' ')[1])] ?? 0));
  const floor = { what: 'a bare forwarder', times: bare.arrivals.map((at, n) => at - (sentBare[n] ?? 0)) };
  await reportTimes(context, 0.5, { what: 'A gift from the relay to the game', times }, floor);
  // Of 500 sorted times this is the 495th, so five slower gifts lie above it.
  await reportTimes(context, 0.99, { what: 'Its 99th percentile', times }, floor);
});
