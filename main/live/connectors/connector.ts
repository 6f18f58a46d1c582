import type { LiveViewerEvents } from '#shared/live/events.ts';
import type { LiveCapabilities, LivePlatform } from '#shared/live/platforms.ts';

/** The events of the connection itself. */
export type LifeCycleEvents = {
  /** The broadcast is over; `retryable`: it may come back, and the same session may connect again. */
  end: { retryable?: boolean } | undefined;
  /** The platform refuses this session for good. */
  fatal: string;
  /** An established connection was lost; the connector has stopped itself. */
  dropped: undefined;
  /** A problem to report that doesn't end the connection. */
  error: Error;
};
export type ConnectorEvents = LiveViewerEvents & LifeCycleEvents;

/** All times in milliseconds. */
export interface ReconnectPolicy {
  maxAttempts: number;
  /** The wait before each attempt; the last one serves all later attempts. */
  delaysMs: readonly number[];
  /** Gives up once an outage has lasted this long. */
  maxElapsedMs?: number;
  /** A random share of this is added to each wait. */
  jitterMs?: number;
  /** The first wait after a dropped connection, instead of the first of `delaysMs`. */
  firstDropDelayMs?: number;
}

export const DEFAULT_RECONNECT_POLICY: ReconnectPolicy = {
  maxAttempts: 5,
  delaysMs: [2000, 4000, 8000, 16_000, 30_000],
};
export const RELAY_RECONNECT_POLICY: ReconnectPolicy = {
  maxAttempts: 12,
  delaysMs: [2000, 4000, 5000],
  maxElapsedMs: 120_000,
  jitterMs: 500,
  firstDropDelayMs: 300,
};

export const CONNECTION_CANCELLED = 'Connection was cancelled';

/** One live platform, for one connection. Every attempt gets a new connector. */
export interface LiveConnector {
  readonly platform: LivePlatform;
  readonly capabilities: LiveCapabilities;
  /** Absent: the session keeps the policy it has. */
  readonly reconnectPolicy?: ReconnectPolicy;
  /** The stream continues where it was lost. */
  readonly resumed?: boolean;
  on<E extends keyof ConnectorEvents>(event: E, handler: (payload: ConnectorEvents[E]) => void): void;
  /** Resolves once events can arrive. */
  connect(): Promise<void>;
  /** May be called at any time, and more than once; nothing is emitted afterwards and nothing stays open. */
  disconnect(): void;
  removeAllListeners(): void;
  /** The message for the streamer. */
  classifyError(error: unknown): string;
}

/** Calls handlers at once and in order. */
export class ConnectorEmitter {
  private handlers = new Map<keyof ConnectorEvents, ((payload: never) => void)[]>();

  on<E extends keyof ConnectorEvents>(event: E, handler: (payload: ConnectorEvents[E]) => void): void {
    this.handlers.set(event, [...(this.handlers.get(event) ?? []), handler]);
  }

  emit<E extends keyof ConnectorEvents>(event: E, payload: ConnectorEvents[E]): void {
    for (const handler of this.handlers.get(event) ?? []) handler(payload as never);
  }

  removeAllListeners(): void {
    this.handlers.clear();
  }
}
