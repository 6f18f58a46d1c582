import type { Cancel, Clock } from '#shared/clock.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { ConnectFailure } from '../failure-lines.ts';
import type { OutsidePlatforms } from '../outside-platforms.ts';
import { extractJsonObjects, newAnswerScan } from './answer-objects.ts';
import type { ChatMessage } from './chat-messages.ts';

const LOOKUP_TIMEOUT_MS = 15_000;
/** A normal response ends after some ten seconds. */
const SILENCE_MS = 40_000;
const MAX_RESULTS = 2000;

type Access = OutsidePlatforms['youtube'];

export interface ChatAnswer {
  items?: ChatMessage[];
  nextPageToken?: unknown;
  offlineAt?: string;
}

/** YouTube refused the request, unlike a network error. */
export class ApiRefusal extends Error {}

function resolveCredentialHeaders({ oauthToken, apiKey }: Access): Record<string, string> {
  if (oauthToken) return { authorization: `Bearer ${oauthToken}` };
  if (apiKey) return { 'x-goog-api-key': apiKey };
  throw new ConnectFailure(
    'YouTube requires YT_API_KEY (dev-only env var); packaged builds do not include YouTube credentials',
    LIVE_FAILURES.youtubeNeedsKey,
  );
}

async function readApiError(response: Response): Promise<string> {
  const { error } = await response.json().catch(() => ({}));
  const [first] = error?.errors ?? [];
  const detail = [first?.reason, error?.message ?? first?.message].filter(Boolean).join(' — ');
  return `YouTube API HTTP ${response.status}${detail ? `: ${detail}` : ''}`;
}

interface Options {
  access: Access;
  clock: Clock;
  /** Ends every request. */
  signal: AbortSignal;
  fetch: typeof fetch;
}

/** The calls of one connection, with the credentials that it began with. */
export function createDataApi({ access, clock, signal, fetch }: Options) {
  const headers = resolveCredentialHeaders(access);
  const base = `${access.apiUrl}/youtube/v3`;

  return {
    /** Null when there is no such video. */
    async fetchActiveLiveChatId(videoId: string): Promise<string | null> {
      const response = await fetch(`${base}/videos?part=liveStreamingDetails,snippet&id=${videoId}`, {
        headers,
        signal: AbortSignal.any([signal, AbortSignal.timeout(LOOKUP_TIMEOUT_MS)]),
      });
      if (!response.ok) throw new ApiRefusal(await readApiError(response));
      const { items = [] } = await response.json();
      const [video] = items;
      if (!video) return null;
      const chatId = video.liveStreamingDetails?.activeLiveChatId;
      if (chatId) return chatId;
      throw video.snippet?.liveBroadcastContent === 'live'
        ? new ConnectFailure(
            'live chat is disabled or not accessible for this stream',
            LIVE_FAILURES.youtubeNoChat,
          )
        : new ConnectFailure('this YouTube stream is not live right now', LIVE_FAILURES.youtubeNotLive);
    },

    /** Yields the objects of one response as they arrive. `onOpen` is called when the response begins. */
    async *streamChat(chatId: string, pageToken: string, onOpen: () => void): AsyncGenerator<ChatAnswer> {
      const request = new AbortController();
      const stop = () => request.abort(signal.reason);
      signal.addEventListener('abort', stop);
      let cancelWatch: Cancel = () => {};
      const watch = () => {
        cancelWatch();
        cancelWatch = clock.after(SILENCE_MS, () => request.abort(new Error('YouTube stream timeout')));
      };
      watch();
      try {
        const response = await fetch(streamUrl(base, chatId, pageToken), { headers, signal: request.signal });
        if (!response.ok) throw new ApiRefusal(await readApiError(response));
        if (!response.body) throw new Error('YouTube stream returned no body');
        onOpen();
        const scan = newAnswerScan();
        const decoder = new TextDecoder();
        for await (const bytes of response.body) {
          watch();
          const piece = decoder.decode(bytes, { stream: true });
          yield* extractJsonObjects(scan, piece) as Generator<ChatAnswer>;
        }
      } finally {
        cancelWatch();
        signal.removeEventListener('abort', stop);
      }
    },
  };
}

const streamUrl = (base: string, chatId: string, pageToken: string): string =>
  `${base}/liveChat/messages/stream?liveChatId=${encodeURIComponent(chatId)}` +
  `&part=id,snippet,authorDetails&maxResults=${MAX_RESULTS}${pageToken ? `&pageToken=${pageToken}` : ''}`;

export type DataApi = ReturnType<typeof createDataApi>;
