import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { LiveConnector } from '../connector.ts';
import { CONNECTION_CANCELLED, ConnectorEmitter } from '../connector.ts';
import { ConnectFailure } from '../failure-lines.ts';
import type { MalformedGuard } from '../malformed-guard.ts';
import { createMalformedGuard } from '../malformed-guard.ts';
import type { OutsidePlatforms } from '../outside-platforms.ts';
import type { RelayResumeState } from '../relay-frames.ts';
import type { ChatMessage } from './chat-messages.ts';
import type { YouTubeChatPosition } from './chat-position.ts';
import { chatPosition } from './chat-position.ts';
import type { ChatAnswer, DataApi } from './data-api.ts';
import { ApiRefusal, createDataApi } from './data-api.ts';
import { classifyYouTubeError } from './failures.ts';
import { findLiveChat } from './find-live-chat.ts';
import type { ViewerEvent } from './message-mapper.ts';

const STREAM_RETRY_DELAY_MS = 2000;
const MAX_CONSECUTIVE_STREAM_FAILURES = 3;

export interface YouTubeConnectorOptions {
  handle: string;
  access: OutsidePlatforms['youtube'];
  /** Shared by all connectors of one live session. */
  resume: RelayResumeState;
  clock: Clock;
  log: Log;
  fetch?: typeof fetch;
}

/** "liveChatEnded", "has ended"; but not "suspended". */
const saysEnded = (error: unknown): boolean =>
  error instanceof ApiRefusal && /\bended\b/i.test(error.message.replace(/([a-z])([A-Z])/g, '$1 $2'));
const saysQuota = (error: unknown): boolean => error instanceof ApiRefusal && /quota/i.test(error.message);
const refusesPageToken = (error: unknown): boolean =>
  error instanceof ApiRefusal && /pageToken/i.test(error.message);

/** YouTube, through the live chat of the running broadcast. */
export class YouTubeLiveConnector implements LiveConnector {
  readonly platform = 'youtube';
  readonly capabilities = LIVE_CAPABILITIES.youtube;

  private readonly events = new ConnectorEmitter();
  /** Ends whatever is running. */
  private readonly abort = new AbortController();
  /** Settles `connect`, while that waits for the chat. */
  private connecting: ((failure?: Error) => void) | null = null;
  private readonly guard: MalformedGuard;

  constructor(private readonly options: YouTubeConnectorOptions) {
    this.guard = createMalformedGuard(options.log);
  }

  on: LiveConnector['on'] = (event, handler) => this.events.on(event, handler);
  classifyError = classifyYouTubeError;

  removeAllListeners(): void {
    this.disconnect();
    this.events.removeAllListeners();
  }

  async connect(): Promise<void> {
    const { access, resume, clock, fetch: ask = fetch } = this.options;
    const { signal } = this.abort;
    const api = createDataApi({ access, clock, signal, fetch: ask });
    const chatId = await this.findChat(api, ask);
    // A chat that was found may still refuse to be read.
    await new Promise<void>((resolve, reject) => {
      this.connecting = (failure) => {
        this.connecting = null;
        if (failure) reject(failure);
        else resolve();
      };
      void this.readChat(api, chatPosition(resume, chatId));
    });
  }

  disconnect(): void {
    this.abort.abort();
    this.connecting?.(new Error(CONNECTION_CANCELLED));
  }

  private async findChat(api: DataApi, ask: typeof fetch): Promise<string> {
    const { handle, access } = this.options;
    const { signal } = this.abort;
    try {
      const chatId = await findLiveChat(handle, { siteUrl: access.siteUrl, api, signal, fetch: ask });
      signal.throwIfAborted();
      return chatId;
    } catch (error) {
      throw signal.aborted ? new Error(CONNECTION_CANCELLED) : error;
    }
  }

  /** YouTube ends each response after some seconds; the next request continues after it. */
  private async readChat(api: DataApi, chat: YouTubeChatPosition): Promise<void> {
    const { clock } = this.options;
    const { signal } = this.abort;
    let failures = 0;
    while (!signal.aborted) {
      try {
        await this.readAnswer(api, chat, () => {
          failures = 0;
        });
      } catch (error) {
        if (signal.aborted) return;
        if (saysEnded(error)) return this.end();
        if (refusesPageToken(error)) chat.pageToken = '';
        failures += 1;
        if (failures >= MAX_CONSECUTIVE_STREAM_FAILURES || saysQuota(error)) return this.lose(error);
        await wait(clock, STREAM_RETRY_DELAY_MS);
      }
    }
  }

  private async readAnswer(api: DataApi, chat: YouTubeChatPosition, onObject: () => void): Promise<void> {
    const { clock } = this.options;
    let openedAt = clock.now();
    let cancelWatch = () => {};
    let isBacklog = chat.pageToken === '';
    let isEmpty = true;
    try {
      const onOpen = () => {
        openedAt = clock.now();
        // In a quiet chat nothing may come for a while.
        cancelWatch = clock.after(STREAM_RETRY_DELAY_MS, () => this.connecting?.());
      };
      for await (const answer of api.streamChat(chat.chatId, chat.pageToken, onOpen)) {
        isEmpty = false;
        onObject();
        const { events, isOver } = this.consumeResponse(answer, chat, isBacklog);
        if (this.connecting && !isOver) await this.announce();
        for (const { event, payload } of events) this.emit(event, payload);
        isBacklog = false;
        if (isOver) return this.end();
      }
    } finally {
      cancelWatch();
    }
    if (isEmpty && clock.now() - openedAt < STREAM_RETRY_DELAY_MS) {
      throw new Error('YouTube stream returned no body');
    }
  }

  private consumeResponse(answer: ChatAnswer, chat: YouTubeChatPosition, isBacklog: boolean) {
    if (typeof answer.nextPageToken === 'string') chat.pageToken = answer.nextPageToken;
    const now = this.options.clock.now();
    const { readUntil } = chat;
    chat.readUntil ??= 0;
    const read = this.guard((message: ChatMessage) => {
      const writtenAt = Date.parse(message.snippet?.publishedAt ?? '') || 0;
      chat.readUntil = Math.max(chat.readUntil ?? 0, writtenAt);
      // Messages from before the connection are only marked as seen.
      const isNew = !isBacklog || (readUntil !== null && writtenAt >= readUntil);
      return chat.mapper.map(message, now).filter(({ event }) => isNew || event === 'end');
    });
    const mapped = (answer.items ?? []).flatMap((message) => read(message) ?? []);
    const end = mapped.findIndex(({ event }) => event === 'end');
    const events = (end < 0 ? mapped : mapped.slice(0, end)) as ViewerEvent[];
    return { events, isOver: end >= 0 || Boolean(answer.offlineAt) };
  }

  /** Lets the session note the connection before the first event arrives. */
  private async announce(): Promise<void> {
    this.connecting?.();
    await new Promise((resolve) => setImmediate(resolve));
  }

  private emit: ConnectorEmitter['emit'] = (event, payload) => {
    if (!this.abort.signal.aborted) this.events.emit(event, payload);
  };

  private end(): void {
    if (this.abort.signal.aborted) return;
    this.abort.abort();
    this.connecting?.(
      new ConnectFailure('this YouTube stream is not live right now', LIVE_FAILURES.youtubeNotLive),
    );
    this.events.emit('end', undefined);
  }

  private lose(error: unknown): void {
    this.abort.abort();
    const failure = error instanceof Error ? error : new Error(errorText(error));
    if (this.connecting) return this.connecting(failure);
    this.events.emit('error', failure);
    this.events.emit('dropped', undefined);
  }
}
