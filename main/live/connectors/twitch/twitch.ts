import { ApiClient } from '@twurple/api';
import type { AuthProvider } from '@twurple/auth';
import { StaticAuthProvider } from '@twurple/auth';
import type { EventSubWsConfig, EventSubWsListener } from '@twurple/eventsub-ws';
import type { Cancel, Clock } from '#shared/clock.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { LiveConnector } from '../connector.ts';
import { ConnectorEmitter } from '../connector.ts';
import { ConnectFailure } from '../failure-lines.ts';
import type { OutsidePlatforms } from '../outside-platforms.ts';
import { findLiveChannel } from './channel.ts';
import { accountMissing, classifyTwitchError, isAnswerLost, isRefusal } from './failures.ts';
import { closeListener, createChannelListener, startListener } from './listener.ts';
import type { TwitchTokens } from './tokens.ts';
import { TwitchDeviceAuthProvider } from './tokens.ts';

const MAX_CONSECUTIVE_DISCONNECTS = 3;
/** For the channel's look-ups, and then from each break until all subscriptions are there. */
const SILENCE_MS = 20_000;
/** Until a subscription that failed is asked for again, while the others are there. */
const RETRY_MS = 30_000;
const SOCKET = 'socket';
const ACCESS_REVOKED = 'Twitch access was revoked — reconnect your Twitch account';

const noConnection = (why: string) => new ConnectFailure(why, LIVE_FAILURES.checkInternet);

export interface TwitchConnectorOptions {
  handle: string;
  access: OutsidePlatforms['twitch'];
  /** The signed-in streamer's; null where nobody can sign in. */
  tokens: TwitchTokens | null;
  clock: Clock;
  log: Log;
}

/** Twitch, through the channel's event subscriptions. */
export class TwitchLiveConnector implements LiveConnector {
  readonly platform = 'twitch';
  readonly capabilities = LIVE_CAPABILITIES.twitch;

  private readonly events = new ConnectorEmitter();
  /** While it is there, the connector is running. */
  private listener: EventSubWsListener | null = null;
  private disconnects = 0;
  /** The socket, and the subscriptions that were asked for, until they are there. */
  private readonly missing = new Set<string>([SOCKET]);
  /** Subscriptions that were ever there: when one fails later, a new connection gets it back soonest. */
  private readonly granted = new Set<string>();
  private cancelLimit: Cancel | null = null;
  /** Settles `connect`, while that waits. */
  private connecting: ((failure?: Error) => void) | null = null;

  constructor(private readonly options: TwitchConnectorOptions) {}

  on: LiveConnector['on'] = (event, handler) => this.events.on(event, handler);
  classifyError = classifyTwitchError;

  removeAllListeners(): void {
    this.disconnect();
    this.events.removeAllListeners();
  }

  /** Waits for all subscriptions, since some of what the audience does can't arrive without them. */
  connect(): Promise<void> {
    return new Promise((resolve, reject) => {
      this.connecting = (failure) => {
        this.connecting = null;
        if (failure) reject(failure);
        else resolve();
      };
      this.limitSilence();
      this.open().catch((error) => this.lose(error));
    });
  }

  disconnect(): void {
    this.stop();
    this.connecting?.();
  }

  private async open(): Promise<void> {
    const api = new ApiClient({ authProvider: await this.credentials(), logger: this.logger });
    const channelId = await findLiveChannel(api, this.options.handle);
    // Nobody would ever stop a listener that is opened now.
    if (!this.connecting) return;
    this.endLimit();
    this.limitSilence();
    this.listen(api, channelId);
  }

  private async credentials(): Promise<AuthProvider> {
    const { access, tokens } = this.options;
    if (access.clientId && access.oauthToken) {
      return new StaticAuthProvider(access.clientId, access.oauthToken);
    }
    if (!tokens) throw accountMissing();
    return TwitchDeviceAuthProvider.create(tokens);
  }

  private listen(api: ApiClient, channelId: string): void {
    const { logger } = this;
    const emit: ConnectorEmitter['emit'] = (event, payload) => {
      if (this.listener) this.events.emit(event, payload);
    };
    const listener = createChannelListener({ api, channelId, emit, log: this.options.log, logger });
    this.listener = listener;
    listener.onStreamOffline(channelId, () => {
      if (this.stop()) this.events.emit('end', undefined);
    });
    listener.onUserSocketReady(() => {
      this.disconnects = 0;
      this.missing.delete(SOCKET);
    });
    listener.onUserSocketDisconnect((_, error) => {
      if (!this.listener) return;
      this.disconnects += 1;
      this.missing.add(SOCKET);
      if (this.disconnects < MAX_CONSECUTIVE_DISCONNECTS) return this.limitSilence();
      this.lose(error && noConnection(errorText(error)));
    });
    listener.onSubscriptionActivate(({ id }) => this.missing.add(id));
    listener.onSubscriptionCreateSuccess(({ id }) => {
      this.granted.add(id);
      this.settle(id);
    });
    listener.onSubscriptionCreateFailure((subscription, error) => {
      const { id } = subscription;
      if (this.granted.has(id) || isAnswerLost(error)) return this.lose(error);
      if (this.connecting) emit('error', error);
      if (!isRefusal(error)) this.options.clock.after(RETRY_MS, () => this.retry(subscription));
      this.settle(id, error);
    });
    listener.onRevoke((_, status) => {
      if (status === 'authorization_revoked') this.lose(new Error(ACCESS_REVOKED));
    });
    startListener(listener, this.options.log);
  }

  /** After a break the client has asked again by itself. */
  private retry(subscription: { id: string; start(): void }): void {
    const isAsked = this.missing.has(SOCKET) || this.missing.has(subscription.id);
    if (this.listener && !isAsked && !this.granted.has(subscription.id)) subscription.start();
  }

  private settle(subscription: string, error?: Error): void {
    this.missing.delete(subscription);
    if (!this.missing.size) this.goOn(error);
  }

  /** Most of the audience is better than none of it. */
  private goOn(error?: Error): void {
    if (this.missing.has(SOCKET) || !this.granted.size) return this.lose(error);
    this.endLimit();
    this.connecting?.();
  }

  private limitSilence(): void {
    if (this.cancelLimit) return;
    this.cancelLimit = this.options.clock.after(SILENCE_MS, () =>
      this.connecting ? this.goOn() : this.lose(),
    );
  }

  private endLimit(): void {
    this.cancelLimit?.();
    this.cancelLimit = null;
  }

  /** Called when the client can't restore the connection by itself. */
  private lose(error?: Error): void {
    const wasRunning = this.stop();
    if (this.connecting) {
      return this.connecting(error ?? noConnection('Connection timed out'));
    }
    if (!wasRunning) return;
    if (error) this.events.emit('error', error);
    this.events.emit('dropped', undefined);
  }

  /** False when it had stopped already. */
  private stop(): boolean {
    const { listener } = this;
    this.listener = null;
    this.endLimit();
    if (listener) closeListener(listener);
    return listener !== null;
  }

  private get logger(): EventSubWsConfig['logger'] {
    const { log } = this.options;
    return {
      minLevel: 'warning',
      custom: (_, message) => log('warn', 'Live: Twitch client', { message: message.split('\n')[0] }),
    };
  }
}
