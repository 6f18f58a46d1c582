/*
 * Exercises the webhook watches and the degraded log without a network or real time. A virtual
 * clock sets the pace, a map decides which origins respond, and pushes and requested URLs are
 * recorded for the assertions. The last test needs none of this and feeds a list of reasons
 * straight to the log.
 */
import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createDegradedLog } from './degraded-state.ts';
import { createWebhookWatches } from './webhook-watch.ts';

type Server = 'answers' | 'silent';

function watching() {
  const clock = virtualClock();
  const servers = new Map<string, Server>();
  const pushed: object[] = [];
  const asked: string[] = [];
  const watches = createWebhookWatches({
    clock,
    push: (_, payload) => pushed.push(payload as object),
    fetch(url, init) {
      asked.push(url);
      // An origin missing from the map behaves as silent. The 404 proves that the status code
      // plays no part in reachability.
      if (servers.get(new URL(url).origin) === 'answers') {
        return Promise.resolve(new Response('gone', { status: 404 }));
      }
      // Settles only through the abort signal, so a silent server ends when the probe's own time
      // limit fires.
      return new Promise((_, reject) => init?.signal?.addEventListener('abort', reject));
    },
  });
  return { clock, servers, pushed, asked, ...watches };
}

test('only changes are told, and any answer counts', async () => {
  const { clock, servers, pushed, asked, startWebhookWatch, stopAllWebhookWatches } = watching();
  const origin = 'http://127.0.0.1:9';
  servers.set(origin, 'answers');
  startWebhookWatch('g', origin);
  startWebhookWatch('g', origin);
  await clock.advance(5000);
  // One probe at the start and one at 5000 ms; the repeated start added none.
  expect(asked).toHaveLength(2);
  servers.set(origin, 'silent');
  // The clock reaches 12,000 ms: the probe sent at 10,000 gives up exactly then, after its 2000
  // ms.
  await clock.advance(7000);
  expect(pushed).toEqual([
    { gameId: 'g', reachable: true, origin },
    { gameId: 'g', reachable: false, origin },
  ]);
  stopAllWebhookWatches();
  await clock.advance(60_000);
  expect(asked).toHaveLength(3);
});

test('the answer for an address that is no longer watched is dropped', async () => {
  const { clock, servers, pushed, startWebhookWatch } = watching();
  startWebhookWatch('g', 'http://127.0.0.1:1');
  // The first address stays silent, so its probe fails at 2000 ms, when its watch has already been
  // replaced.
  servers.set('http://127.0.0.1:2', 'answers');
  startWebhookWatch('g', 'http://127.0.0.1:2');
  await clock.advance(3000);
  expect(pushed).toEqual([{ gameId: 'g', reachable: true, origin: 'http://127.0.0.1:2' }]);
});

test('a degraded mod is logged when its reason changes', () => {
  const lines: string[] = [];
  const logDegraded = createDegradedLog((level, message) => lines.push(`${level} ${message}`));
  for (const reason of ['', 'waiting for the world', 'waiting for the world', 'bridge failed', '']) {
    logDegraded('g', reason);
  }
  expect(lines).toEqual([
    'info Mod reported degraded',
    'warn Mod reported degraded',
    'info Mod recovered from degraded',
  ]);
});
