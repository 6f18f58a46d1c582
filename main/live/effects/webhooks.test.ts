/*
 * Sends events through a live session and checks which webhook requests reach a fake tool, when
 * they do, and what is recorded about them. The helper `started` connects a session whose fetch
 * notes each request and takes its answer from a list, unless a test passes a fetch of its own.
 * Time is virtual, so retries, time limits and queues move on as far as a test advances the clock.
 * The delivery id tells a retry from a new delivery, so tests count distinct ids where they mean
 * deliveries.
 */
import { expect, test } from 'vitest';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { busyServer } from '../../mods/transport/testing/busy-server.ts';
import { slowServer } from '../../service/testing/slow-server.ts';
import type { LiveDependencies } from '../live.ts';
import type { CommandExecutionRecord } from '../telemetry.ts';
import { ANN, liveSession } from '../testing/live-session.ts';

const webhook = (fields: Partial<WebhookMapping> = {}): WebhookMapping => ({
  id: 'hook',
  enabled: true,
  trigger: 'gift',
  giftId: null,
  chatCommand: null,
  volume: 1,
  cooldownMs: 0,
  audioUploadId: null,
  name: null,
  url: 'http://lamp.local/on?who={nickname}',
  method: 'POST',
  repeatSoundOnCombo: false,
  profileId: null,
  ...fields,
});

type Answer = number | 'hangs' | 'breaks';

/**
 * Takes `answers` in the order of the requests, retries included, and answers 200 once the list is
 * empty. The list is used up in place, so a test that keeps a reference can still change it.
 * `more` is spread last and can replace the clock or the fetch.
 */
async function started(
  mappings: WebhookMapping[],
  answers: Answer[] = [],
  more: Partial<LiveDependencies> = {},
) {
  const requests: { at: number; url: string; id: string | null; body: unknown }[] = [];
  const records: CommandExecutionRecord[] = [];
  const logged: string[] = [];
  const session = liveSession({
    log: (_, message) => logged.push(message),
    config: {
      webhookMappings: mappings,
      audioUploads: [{ id: 'bell', url: 'bell', originalName: '', sizeBytes: 1, createdAt: '' }],
    },
    telemetry: { command: (record) => records.push(record) },
    fetch(url, { headers, body, signal }) {
      const id = new Headers(headers).get('x-kelvori-delivery-id');
      requests.push({ at: session.clock.now(), url, id, body: body && JSON.parse(String(body)) });
      const answer = answers.shift() ?? 200;
      if (answer === 'breaks') return Promise.reject(new Error('refused'));
      if (answer !== 'hangs') return Promise.resolve(new Response('x', { status: answer }));
      // Settles on the abort of the signal alone, so without a time limit from the session this
      // request would hang for good.
      return new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)));
    },
    ...more,
  });
  await session.connect();
  // Without this switch queueWebhook refuses every rule, and no request would go out.
  session.manager.switches.webhooks = true;
  return { ...session, requests, records, logged };
}

test.each<[string, Answer[], number[], string | null]>([
  ['a tool that starts', [503, 'breaks', 200], [0, 250, 1000], null],
  ['a tool that is down', [503, 503, 503], [0, 250, 1000], 'Webhook returned HTTP 503 after 3 attempt(s)'],
  ['a wrong address', [404], [0], 'Webhook returned HTTP 404 after 1 attempt(s)'],
  [
    'a tool that never answers',
    ['hangs'],
    [0],
    'Webhook request failed after 1 attempts: No answer within 10 seconds',
  ],
])('%s', async (_, answers, times, error) => {
  const { sendGift, clock, requests, records } = await started([webhook()], answers);
  sendGift('rose');
  await clock.advance(60_000);
  // Retries wait 250 ms and then 750 ms after the failed attempt, which puts the three attempts at
  // 0, 250 and 1000. A 404 isn't retried, and neither is a request without an answer.
  expect(requests.map(({ at }) => at)).toEqual(times);
  // Retries repeat the id of their delivery, so however many requests there were, one id is
  // expected.
  expect(new Set(requests.map(({ id }) => id)).size).toBe(1);
  expect(records).toMatchObject([{ commandCode: 'webhook', status: error ? 'failed' : 'dispatched', error }]);
});

test('each gift of a combo is a delivery of its own, five at a time, and none after the end', async () => {
  const rule = webhook({ audioUploadId: 'bell', repeatSoundOnCombo: true });
  const { sendGift, clock, requests, manager, pushes } = await started([rule], Array(100).fill('hangs'));
  // The name holds what could go wrong in a template: an ampersand that would split the query,
  // `$&`, which a string replacement would expand, and a placeholder that mustn't be filled in a
  // second time.
  sendGift('rose', { repeatCount: 90, user: { ...ANN, displayName: 'A & $& {username}' } });
  await clock.advance(1);
  expect(requests).toHaveLength(5);
  expect(new Set(requests.map(({ id }) => id)).size).toBe(5);
  // The rule asks for a sound with each gift, and still the 90 units of one event play it once.
  expect(pushes('LIVE_PLAY_AUDIO')).toHaveLength(1);
  expect(requests[0]).toMatchObject({
    url: 'http://lamp.local/on?who=A%20%26%20%24%26%20%7Busername%7D',
    body: { trigger: 'gift', sender: 'ann', giftId: 'rose', giftName: 'rose', giftCount: 90 },
  });
  // The other 85 deliveries are still waiting here and must be dropped.
  manager.disconnect();
  await clock.advance(60_000);
  // Those on their way are tried to the end.
  expect(new Set(requests.map(({ id }) => id)).size).toBe(5);
});

test.each([
  ['all deliveries at once', slowServer, 2600],
  ['one delivery after another', busyServer, 2000],
])('a slow tool that handles %s runs once for each gift of a combo', async (_, tool, workMs) => {
  const clock = virtualClock(0);
  const { server, request } = tool(clock, workMs);
  const rules = [webhook(), webhook({ id: 'other', url: 'http://lamp.local/colour' })];
  const { sendGift, records } = await started(rules, [], { clock, fetch: request });
  sendGift('rose', { repeatCount: 30 });
  // Two rules with 30 gifts each are 60 runs. One after another at 2000 ms they take 120 seconds,
  // so the time given leaves some room.
  await clock.advance(150_000);
  expect(server.runs).toBe(60);
  expect(records.filter(({ status }) => status === 'dispatched')).toHaveLength(60);
});

test('a tool that takes requests and never answers gets each gift once', async () => {
  const { sendGift, clock, requests } = await started([webhook()], Array(100).fill('hangs'));
  sendGift('rose', { repeatCount: 20 });
  for (let n = 0; n < 20; n++) {
    await clock.advance(1000);
    sendGift('lion');
  }
  await clock.advance(2000);
  // The 20 units of the combo and the 20 single gifts make 40 requests; as many distinct ids show
  // that none was a repeat.
  expect(requests).toHaveLength(40);
  expect(new Set(requests.map(({ id }) => id)).size).toBe(40);
});

test('a tool that was silent for long, with many rules, gets what came last', async () => {
  const answers: Answer[] = Array(10_000).fill('hangs');
  const rules = Array.from({ length: 12 }, (_, n) => webhook({ id: `hook-${n}` }));
  const { sendGift, clock, requests } = await started(rules, answers);
  for (let n = 0; n < 600; n++) {
    // The handle carries the time of the gift, so that a request's body later tells how long it
    // had waited.
    sendGift('rose', { user: { ...ANN, handle: String(clock.now()) } });
    await clock.advance(1000);
  }
  // Emptying the list makes the tool answer 200 from now on.
  answers.length = 0;
  const before = new Set(requests.map(({ id }) => id));
  await clock.advance(60_000);
  // Ids seen during the silence are left out; what remains are deliveries first sent after the
  // tool recovered.
  const after = requests.filter(({ id }) => !before.has(id));
  expect(after.length).toBeGreaterThan(0);
  const late = after.map(({ at, body }) => at - Number((body as { sender: string }).sender));
  // The gifts came over 600 seconds, so a queue that kept the oldest would show far longer delays
  // here.
  expect(Math.max(...late)).toBeLessThan(60_000);
  sendGift('rose');
  await clock.advance(0);
  expect(requests.at(-1)?.at).toBe(clock.now());
});

test('a tool that never answers one rule gets its whole combo, and holds up no other rule', async () => {
  const rules = [
    webhook({ giftId: 'rose', url: 'http://lamp.local/hangs' }),
    webhook({ id: 'other', giftId: 'lion' }),
  ];
  let hanging = 0;
  // This fetch replaces the one in `started`, so `answers` and `requests` play no part in this
  // test.
  const { sendGift, clock, records } = await started(rules, [], {
    fetch(url, { signal }) {
      if (!url.endsWith('/hangs')) return Promise.resolve(new Response());
      hanging += 1;
      return new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)));
    },
  });
  const arrived = () => records.filter(({ status }) => status === 'dispatched').length;
  sendGift('rose', { repeatCount: 100 });
  for (let n = 1; n <= 75; n++) {
    sendGift('lion');
    await clock.advance(400);
    // Checked after every gift: each lion has to arrive within its 400 ms, although both rules
    // share one origin and the other one hangs.
    expect(arrived()).toBe(n);
  }
  await clock.advance(60_000);
  expect(hanging).toBe(100);
});

test('the log tells once that a tool is too slow for its deliveries', async () => {
  const { sendGift, clock, logged } = await started([webhook()], Array(24).fill('hangs'));
  for (const giftId of ['rose', 'lion']) sendGift(giftId, { repeatCount: 10_100 });
  // No time passes, so no hanging request can have run into its limit and logged a failure that
  // also begins with "Webhook".
  await clock.advance(0);
  expect(logged.filter((message) => message.startsWith('Webhook'))).toHaveLength(1);
});

test('an address that is none fails quietly', async () => {
  const { send, clock, records, requests } = await started([
    webhook({ trigger: 'follower', url: 'lamp' }),
    webhook({ trigger: 'follower', method: 'GET', url: 'http://lamp.local/?sender=x', cooldownMs: 1000 }),
  ]);
  send('follow', { user: ANN });
  await clock.advance(1000);
  // The rule with the address `lamp` fails before any request and doesn't stop the next rule. For
  // a GET the payload goes into the query, where the viewer's handle takes the place of the
  // `sender=x` in the address.
  expect(requests.map(({ url }) => url)).toEqual([
    'http://lamp.local/?sender=ann&trigger=follower&timestamp=0',
  ]);
  expect(records).toMatchObject([{ status: 'failed' }, { status: 'dispatched' }]);
});
