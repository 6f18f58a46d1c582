import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { newRelayResumeState } from '../relay-frames.ts';
import { YouTubeLiveConnector } from './youtube.ts';

const VIDEO = 'dQ_live-123';
const watchPage = (id: string) =>
  `<head><link rel="canonical" href="https://www.youtube.com/watch?v=${id}"></head>`;
const liveVideo = { items: [{ liveStreamingDetails: { activeLiveChatId: 'chat' } }] };
const chat = (id: string, fields = {}) => ({
  id,
  snippet: { type: 'textMessageEvent', displayMessage: id },
  ...fields,
});
const jewels = (id: string, comboCount: number) => ({
  id,
  snippet: { type: 'giftEvent', giftEventDetails: { giftMetadata: { giftName: 'Rose', comboCount } } },
});
const answer = (nextPageToken: string, ...items: object[]) => JSON.stringify({ nextPageToken, items });
const refusal = (status: number, reason: string, message = 'No') =>
  Response.json({ error: { message, errors: [{ reason }] } }, { status });

type Streamed = string | Response | Error;

/** YouTube with prepared answers to the chat's reader; after the last one it is silent. */
function youtube({
  chats = [] as Streamed[],
  pages = {} as Record<string, string>,
  video = liveVideo as object,
} = {}) {
  const clock = virtualClock();
  const resume = newRelayResumeState();
  const asked: string[] = [];
  const answers = [...chats];
  const fetchAnswer = async (input: unknown, { signal }: RequestInit = {}): Promise<Response> => {
    const { pathname, searchParams } = new URL(String(input));
    if (pathname.endsWith('/live'))
      return new Response(pages[decodeURIComponent(pathname)] ?? '<head></head>');
    if (pathname.endsWith('/videos')) {
      return Response.json(searchParams.get('id') === VIDEO ? video : { items: [] });
    }
    asked.push(searchParams.get('pageToken') ?? '');
    const next = answers.shift();
    if (next instanceof Error) throw next;
    if (next instanceof Response) return next;
    if (next !== undefined) return new Response(next);
    return new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)));
  };
  const create = (handle = VIDEO) => {
    const connector = new YouTubeLiveConnector({
      handle,
      access: { apiUrl: 'http://api.example', siteUrl: 'http://site.example', apiKey: 'key' },
      resume,
      clock,
      log: () => {},
      fetch: fetchAnswer as typeof fetch,
    });
    const events: string[] = [];
    connector.on('chat', ({ comment }) => events.push(comment));
    connector.on('gift', ({ giftId }) => events.push(giftId.toString()));
    connector.on('error', ({ message }) => events.push(`error: ${message}`));
    for (const event of ['end', 'dropped'] as const) connector.on(event, () => events.push(event));
    /** What the streamer is told of the attempt. */
    const outcome = connector.connect().then(() => 'connected', connector.classifyError);
    return { connector, events, outcome };
  };
  return { clock, create, asked, answers };
}

test('a malformed message takes no other with it', async () => {
  const nameless = { id: 'bad', snippet: { type: 'giftEvent', giftEventDetails: { giftName: {} } } };
  const { create } = youtube({ chats: [answer('p1') + answer('p2', chat('one'), nameless, chat('two'))] });
  const { events, connector } = create();
  await expect.poll(() => events).toEqual(['one', 'two']);
  connector.disconnect();
});

test('what was written before the connection is remembered, not replayed', async () => {
  const first = answer('p1', chat('old'), jewels('combo', 2));
  const { create, clock, asked } = youtube({
    chats: [first + answer('p2', chat('old'), chat('new')), answer('p3', chat('new'), jewels('combo', 5))],
  });
  const { events, outcome } = create();
  expect(await outcome).toBe('connected');
  await clock.advance(0);
  expect(events).toEqual(['new', ...Array(3).fill('yt:gift:rose')]);
  expect(asked).toEqual(['', 'p2', 'p3']);
});

test('the next connector of a session goes on where the last one was', async () => {
  const { create, clock, asked, answers } = youtube({ chats: [answer('p1', jewels('combo', 1))] });
  const first = create();
  await first.outcome;
  first.connector.disconnect();
  answers.push(answer('p2', chat('meanwhile'), jewels('combo', 2)));
  const second = create();
  await second.outcome;
  await clock.advance(0);
  expect(second.events).toEqual(['meanwhile', 'yt:gift:rose']);
  expect(first.events).toEqual([]);
  expect(asked).toEqual(['', 'p1', 'p2']);
});

test('after a refused page token, what was written meanwhile is new', async () => {
  const at = (second: number, id: string) => ({
    id,
    snippet: { type: 'textMessageEvent', displayMessage: id, publishedAt: `2026-03-02T18:00:0${second}.5Z` },
  });
  const { create, clock, asked } = youtube({
    chats: [
      answer('p1', at(2, 'old')),
      refusal(400, 'pageTokenInvalid'),
      answer('p2', at(1, 'older'), at(2, 'old'), at(3, 'meanwhile')),
    ],
  });
  const { events, outcome } = create();
  await outcome;
  await clock.advance(2000);
  expect(events).toEqual(['meanwhile']);
  expect(asked).toEqual(['', 'p1', '', 'p2']);
});

const failed = new TypeError('fetch failed');
test.each<[what: string, after: Streamed[], events: string[]]>([
  ['three failures in a row', [failed, failed, failed], ['error: fetch failed', 'dropped']],
  ['an object between failures', [failed, failed, answer('p'), failed, failed], []],
  [
    'answers that are damaged',
    ['{"a":}', '{"b":}', '{"c":}'],
    ['error: YouTube stream returned a damaged answer', 'dropped'],
  ],
  ['answers without anything in them', ['', '', ''], ['error: YouTube stream returned no body', 'dropped']],
  [
    'a used-up quota',
    [refusal(403, 'quotaExceeded')],
    ['error: YouTube API HTTP 403: quotaExceeded — No', 'dropped'],
  ],
  ['a chat that has ended', [refusal(403, 'liveChatEnded')], ['end']],
  ['a suspended account', [refusal(403, 'forbidden', 'The account is suspended')], []],
  ['the end of the broadcast', ['{"offlineAt":"2026-03-02T18:00:00Z"}'], ['end']],
])('%s', async (_, after, expected) => {
  const { create, clock } = youtube({ chats: [answer('p0'), ...after] });
  const { events, outcome } = create();
  expect(await outcome).toBe('connected');
  await clock.advance(20_000);
  expect(events).toEqual(expected);
});

test('a chat that breaks from the start is no connection', async () => {
  const { create, clock } = youtube({ chats: [failed, failed, failed] });
  const { events, outcome } = create();
  await clock.advance(4000);
  expect(await outcome).toBe('Connection failed — check your internet');
  expect(events).toEqual([]);
});

test('a connect that is called off ends at once', async () => {
  const { create, clock } = youtube();
  const { connector, events, outcome } = create();
  await clock.advance(0);
  connector.disconnect();
  expect(await outcome).toBe('Connection was cancelled');
  expect(events).toEqual([]);
});

const notLive = 'YouTube channel is not live right now';
test.each<[entered: string, outcome: string, video?: object]>([
  [` ${VIDEO} `, 'connected'],
  [`https://www.youtube.com/watch?app=desktop&v=${VIDEO}&t=5`, 'connected'],
  [`https://youtu.be/${VIDEO}`, 'connected'],
  [`https://www.youtube.com/shorts/${VIDEO}`, 'connected'],
  ['@mira', 'connected'],
  // As long as a video's id.
  ['miraplaying', 'connected'],
  ['pirate', notLive],
  ['https://youtu.be/gone-video1', 'YouTube channel or stream not found'],
  [VIDEO, notLive, { items: [{ snippet: { liveBroadcastContent: 'none' } }] }],
  [
    VIDEO,
    'Live chat is disabled for this stream',
    { items: [{ snippet: { liveBroadcastContent: 'live' } }] },
  ],
])('%s: %s', async (entered, expected, video = liveVideo) => {
  const pages = { '/@mira/live': watchPage(VIDEO), '/@miraplaying/live': watchPage(VIDEO) };
  const { connector, outcome } = youtube({ chats: [answer('p')], pages, video }).create(entered);
  expect(await outcome).toBe(expected);
  connector.disconnect();
});
