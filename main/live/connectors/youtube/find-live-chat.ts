import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { ConnectFailure } from '../failure-lines.ts';
import type { DataApi } from './data-api.ts';

const PAGE_TIMEOUT_MS = 15_000;
const VIDEO_ID = /^[\w-]{11}$/;
const VIDEO_ADDRESS = /(?:v=|youtu\.be\/|\/live\/|\/shorts\/)([\w-]{11})/;
/** A channel's live page names the running broadcast like this, whatever address it was asked under. */
const CANONICAL_WATCH_LINK = /<link rel="canonical" href="https:\/\/www\.youtube\.com\/watch\?v=([\w-]{11})"/;

interface Options {
  siteUrl: string;
  api: Pick<DataApi, 'fetchActiveLiveChatId'>;
  signal: AbortSignal;
  fetch: typeof fetch;
}

async function findBroadcast(text: string, { siteUrl, signal, fetch }: Options): Promise<string> {
  const handle = text.replace(/^@/, '');
  const page = await fetch(`${siteUrl}/@${encodeURIComponent(handle)}/live`, {
    headers: { 'user-agent': 'Mozilla/5.0', 'accept-language': 'en' },
    signal: AbortSignal.any([signal, AbortSignal.timeout(PAGE_TIMEOUT_MS)]),
  });
  const videoId = CANONICAL_WATCH_LINK.exec(await page.text())?.[1];
  if (videoId) return videoId;
  throw new ConnectFailure(
    `@${handle} is not live right now (no active broadcast found)`,
    LIVE_FAILURES.youtubeNotLive,
  );
}

/** The live chat behind what the streamer has entered: a video's id or address, or a channel's handle. */
export async function findLiveChat(entered: string, options: Options): Promise<string> {
  const text = entered.trim();
  let videoId = VIDEO_ID.test(text) ? text : VIDEO_ADDRESS.exec(text)?.[1];
  let chatId = videoId ? await options.api.fetchActiveLiveChatId(videoId) : null;
  // A handle may look like a video's id: it is saved without its "@".
  if (!chatId && (!videoId || videoId === text)) {
    videoId = await findBroadcast(text, options);
    chatId = await options.api.fetchActiveLiveChatId(videoId);
  }
  if (!chatId)
    throw new ConnectFailure(`YouTube stream not found (video ${videoId})`, LIVE_FAILURES.youtubeNotFound);
  return chatId;
}
