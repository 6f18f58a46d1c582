/*
 * Runs an HTTP server on the loopback address that plays a live chat, a video lookup and a
 * channel's live page. `answer` routes the requests; a chat request goes on to `streamChat`, which
 * registers a reader and keeps its response open. The methods on the returned object share
 * `messages`, `readers`, `live` and `trouble` with those handlers: `write` stores an item and
 * pushes it to the open readers, while `setTrouble` and `setLive` change the state and then end
 * the open answers, so that the next request meets the new state. Items are only ever appended to
 * `messages`, which is why a page token can be a plain count.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Cancel, Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { sendJson } from '../../misbehave.ts';

const VIDEO = 'practice-01';
const CHAT = 'Q2g0practicechat';
const HANDLE = 'miraplays';
/**
 * How long a chat answer stays open before it ends by itself, measured by the given clock.
 */
const ANSWER_MS = 10_000;

/** What is wrong with every answer of the chat, until it is changed. */
type Trouble = 'damaged' | 'cut' | 'empty' | { status: number; reason: string; message: string };

interface Item {
  kind: 'youtube#liveChatMessage';
  id: string;
  snippet: object;
  authorDetails: object;
}

/**
 * The status goes out twice, as the HTTP status and as `code` in the body.
 */
const refuse = (response: ServerResponse, status: number, reason: string, message: string) =>
  sendJson(response, status, {
    error: { code: status, message, errors: [{ message, domain: 'youtube.liveChat', reason }] },
  });

/** YouTube's live chat, its videos and its site, on a port of its own: one broadcast, whose audience a test plays. */
export async function startYouTube({ port = 0, clock = realClock }: { port?: number; clock?: Clock } = {}) {
  let live = true;
  let trouble: Trouble | null = null;
  const messages: Item[] = [];
  const readers = new Set<{ send(items: Item[]): void; end(): void }>();
  /** The page token of each answer that was asked for. */
  const asked: string[] = [];

  function streamChat(query: URLSearchParams, response: ServerResponse): void {
    const token = query.get('pageToken') ?? '';
    // Noted before any check, so refused requests count too; a request without a token adds an
    // empty string.
    asked.push(token);
    if (query.get('liveChatId') !== CHAT) {
      return refuse(response, 404, 'liveChatNotFound', 'The live chat cannot be found.');
    }
    // This comes before the trouble checks: an ended chat says so even while a trouble is set.
    if (!live) return refuse(response, 403, 'liveChatEnded', 'The live chat is no longer live.');
    // `typeof null` is 'object' as well, so the second half keeps a chat without trouble out of
    // here.
    if (typeof trouble === 'object' && trouble) {
      return refuse(response, trouble.status, trouble.reason, trouble.message);
    }
    response.writeHead(200, { 'content-type': 'application/json; charset=UTF-8' });
    if (trouble === 'empty') return void response.end();
    if (trouble === 'damaged')
      return void response.end('[{"kind": "youtube#liveChatMessageListResponse",,}]');
    if (trouble === 'cut') {
      // The connection breaks only once the fragment is written, so the reader gets a 200 and then
      // half a JSON text.
      return void response.write('[{"kind": "youtube#live', () => response.destroy());
    }

    let isFirst = true;
    let cancel: Cancel = () => {};
    const reader = {
      send(items: Item[]) {
        const kind = 'youtube#liveChatMessageListResponse';
        const pageInfo = { totalResults: items.length, resultsPerPage: items.length };
        // The token is the number of messages so far. After three it is `t3`, and a request that
        // brings `t3` back starts at index 3.
        const answer = { kind, etag: 'etag', nextPageToken: `t${messages.length}`, pageInfo, items };
        // The whole response is one JSON array in pieces: the first answer opens it, later ones
        // follow a comma, and `end` closes it. A response that ends without any answer is `[]`.
        response.write(`${isFirst ? '[' : ',\r\n'}${JSON.stringify(answer, null, 2)}`);
        isFirst = false;
      },
      end() {
        cancel();
        readers.delete(reader);
        response.end(isFirst ? '[]' : ']');
      },
    };
    readers.add(reader);
    // The timer needs the finished reader, which is why `cancel` starts as a function that does
    // nothing.
    cancel = clock.after(ANSWER_MS, reader.end);
    // A client that hangs up must leave the set too, or `write` would go on sending to its closed
    // response.
    response.on('close', () => {
      cancel();
      readers.delete(reader);
    });
    // A reader that is up to date gets no body yet; without this it would not even see the headers
    // until the next message.
    response.flushHeaders();
    // With five messages, `t2` yields the last three. No token counts as 0 and yields all of them,
    // and is answered at once even if there are none; a token with nothing missed waits.
    const missed = messages.slice(Number(token.slice(1)));
    if (!token || missed.length) reader.send(missed);
  }

  function answer(request: IncomingMessage, response: ServerResponse): void {
    const { pathname, searchParams } = new URL(request.url ?? '/', 'http://localhost');
    const page = /^\/@(.+)\/live$/.exec(pathname)?.[1];
    if (page) {
      // The canonical link tells whether the channel is live: it leads to the video if so, else
      // back to the channel. The status is 200 either way.
      const address = live && page === HANDLE ? `watch?v=${VIDEO}` : `@${page}`;
      response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' });
      const link = `<link rel="canonical" href="https://www.youtube.com/${address}">`;
      return void response.end(`<!DOCTYPE html><html><head>${link}</head><body></body></html>`);
    }
    // Any key or authorization header will do. The channel page above asks for neither.
    if (!request.headers['x-goog-api-key'] && !request.headers.authorization) {
      return refuse(response, 403, 'forbidden', "Method doesn't allow unregistered callers.");
    }
    if (pathname === '/youtube/v3/videos') {
      // After the broadcast the video is still found, but it no longer names a chat.
      const video = {
        kind: 'youtube#video',
        id: VIDEO,
        snippet: { title: 'Practice stream', liveBroadcastContent: live ? 'live' : 'none' },
        liveStreamingDetails: live ? { activeLiveChatId: CHAT } : {},
      };
      const items = searchParams.get('id') === VIDEO ? [video] : [];
      return sendJson(response, 200, { kind: 'youtube#videoListResponse', items });
    }
    if (pathname === '/youtube/v3/liveChat/messages/stream') return streamChat(searchParams, response);
    refuse(response, 404, 'notFound', 'Not Found');
  }

  const server = createServer(answer);
  await new Promise<void>((resolve, reject) => {
    // A port that is taken rejects the start instead of leaving it waiting.
    server.once('error', reject);
    server.listen(port, '127.0.0.1', resolve);
  });

  return {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    handle: HANDLE,
    asked,
    /** Somebody does something in the chat. A jewel gift comes again under its id while its combo grows. */
    write(type: string, details: object, { id = `m${messages.length}`, viewer = 'ann' } = {}): void {
      // `details` is spread last, so a test can replace the type or the time as well.
      const snippet = {
        type,
        liveChatId: CHAT,
        publishedAt: new Date(clock.now()).toISOString(),
        ...details,
      };
      const authorDetails = { channelId: `UC-${viewer}`, displayName: `@${viewer}`, isChatSponsor: false };
      const item: Item = { kind: 'youtube#liveChatMessage', id, snippet, authorDetails };
      // Stored before it is sent, so that the token in the answer already counts it. A repeated id
      // is appended as a further item.
      messages.push(item);
      for (const reader of readers) reader.send([item]);
    },
    /** The answers that are open now end, as each does after a while. */
    endAnswers(): void {
      // `end` takes the reader out of the set, so the loop walks a copy.
      for (const reader of [...readers]) reader.end();
    },
    setTrouble(next: Trouble | null): void {
      trouble = next;
      for (const reader of [...readers]) reader.end();
    },
    setLive(on: boolean): void {
      live = on;
      for (const reader of [...readers]) reader.end();
    },
    stop(): Promise<void> {
      return new Promise((resolve) => {
        server.close(() => resolve());
        // `close` waits for open connections, and a chat answer would hold it up; this cuts them.
        server.closeAllConnections();
      });
    },
  };
}
