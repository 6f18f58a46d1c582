import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { onTestFinished, test } from 'vitest';
import { startApp, until } from '#e2e/harness/app.ts';
import { realClock, wait } from '#shared/clock.ts';
import { viewer } from './audience.ts';
import { median, report } from './figure.ts';

const GIFTS = 300;
/** Long enough for a gift to arrive before the next one is sent. */
const GAP_MS = 20;

/** The system's clock counts whole milliseconds, and most gifts need no more than a few. */
const clock = { ...realClock, now: () => performance.timeOrigin + performance.now() };

/** Notes when each numbered request arrives. */
async function bareServer() {
  const arrivals: number[] = [];
  const server = createServer((request, response) => {
    arrivals[Number(request.url?.slice(1))] = clock.now();
    response.end('{}');
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close());
  return { arrivals, origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}` };
}

test('from the relay to the mod', async (context) => {
  const { control, screen } = await startApp({ clock });
  await screen.logIn();
  await screen.press('Go LIVE');
  await screen.sees('Mod connected');
  const bare = await bareServer();

  const gifts: number[] = [];
  const requests: number[] = [];
  for (let n = 0; n < GIFTS; n++) {
    gifts.push(clock.now());
    control.relay.gift('Hand Hearts', { user: viewer(n) });
    await wait(clock, GAP_MS);
    requests.push(clock.now());
    await fetch(`${bare.origin}/${n}`, { method: 'POST', body: '{}' });
    await wait(clock, GAP_MS);
  }

  const named = () => control.mod('game-skyward-isles').commands.filter(({ params }) => params.name);
  await until('the last gift', () => named().length >= GIFTS);
  const roads = named().map(({ at, params }) => at - (gifts[Number(String(params.name).split(' ')[1])] ?? 0));
  await report(context, {
    what: 'A gift from the relay to the game',
    value: median(roads),
    unit: 'ms',
    floor: { what: 'a bare request', value: median(requests.map((at, n) => (bare.arrivals[n] ?? 0) - at)) },
  });
});
