import { ApiClient } from '@twurple/api';
import type { AuthProvider } from '@twurple/auth';
import { StaticAuthProvider } from '@twurple/auth';
import type { EventSubWsConfig, EventSubWsListener } from '@twurple/eventsub-ws';
import type { Clock } from '#shared/clock.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import type { LiveConnector } from '../connector.ts';
import { ConnectorEmitter } from '../connector.ts';
import { ConnectFailure } from '../failure-lines.ts';
import type { OutsidePlatforms } from '../outside-platforms.ts';
import { findLiveChannel } from './channel.ts';
import { accountMissing, classifyTwitchError } from './failures.ts';
import { closeListener, createChannelListener } from './listener.ts';
import type { TwitchTokens } from './tokens.ts';
import { TwitchDeviceAuthProvider } from './tokens.ts';

const MAX_CONSECUTIVE_DISCONNECTS = 3;
const READY_TIMEOUT_MS = 20_000;
const ACCESS_REVOKED = 'Twitch access was revoked — reconnect your Twitch account';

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
  private cancelled = false;
  private disconnects = 0;
  /** Settles `connect`, while that waits for the socket. */
  private connecting: ((failure?: Error) => void) | null = null;

  constructor(private readonly options: TwitchConnectorOptions) {}

  on: LiveConnector['on'] = (event, handler) => this.events.on(event, handler);
  classifyError = classifyTwitchError;

  removeAllListeners(): void {
    this.disconnect();
    this.events.removeAllListeners();
  }

  async connect(): Promise<void> {
    const api = new ApiClient({ authProvider: await this.credentials(), logger: this.logger });
    const channelId = await findLiveChannel(api, this.options.handle);
    // Nobody would ever stop a listener that is opened now.
    if (this.cancelled) return;
    // Until the socket is ready, nothing that the audience does can arrive.
    await new Promise<void>((resolve, reject) => {
      const cancelTimeout = this.options.clock.after(READY_TIMEOUT_MS, () => this.lose());
      this.connecting = (failure) => {
        this.connecting = null;
        cancelTimeout();
        if (failure) reject(failure);
        else resolve();
      };
      this.listen(api, channelId);
    });
  }

  disconnect(): void {
    this.cancelled = true;
    this.stop();
    this.connecting?.();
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
      this.connecting?.();
    });
    listener.onUserSocketDisconnect((_, error) => {
      this.disconnects += 1;
      if (this.disconnects >= MAX_CONSECUTIVE_DISCONNECTS) this.lose(error);
    });
    listener.onSubscriptionCreateFailure((_, error) => emit('error', error));
    listener.onRevoke((_, status) => {
      if (status === 'authorization_revoked') this.lose(new Error(ACCESS_REVOKED));
    });
    listener.start();
  }

  /** Called when the client can't restore the connection by itself. */
  private lose(error?: Error): void {
    if (!this.stop()) return;
    if (this.connecting) {
      return this.connecting(
        new ConnectFailure(errorText(error, 'Connection timed out'), LIVE_FAILURES.checkInternet),
      );
    }
    if (error) this.events.emit('error', error);
    this.events.emit('dropped', undefined);
  }

  /** False when it had stopped already. */
  private stop(): boolean {
    const { listener } = this;
    this.listener = null;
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
