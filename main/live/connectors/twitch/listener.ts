import type { ApiClient } from '@twurple/api';
import type { EventSubWsConfig } from '@twurple/eventsub-ws';
import { EventSubWsListener } from '@twurple/eventsub-ws';
import type { Log } from '#shared/log.ts';
import type { ConnectorEmitter } from '../connector.ts';
import { createMalformedGuard } from '../malformed-guard.ts';
import { chatPayloadFromMessage, giftPayloadFromCheer, giftPayloadFromSubGift, toUser } from './events.ts';

interface Options {
  api: ApiClient;
  channelId: string;
  emit: ConnectorEmitter['emit'];
  log: Log;
  logger: EventSubWsConfig['logger'];
}

/** Creates a listener for everything that the channel's audience does. The caller starts it. */
export function createChannelListener({ api, channelId, emit, log, logger }: Options): EventSubWsListener {
  const listener = new EventSubWsListener({ apiClient: api, logger });
  const guard = createMalformedGuard(log);
  listener.onChannelChatMessage(
    channelId,
    channelId,
    guard((message) => emit('chat', chatPayloadFromMessage(message))),
  );
  listener.onChannelCheer(
    channelId,
    guard((cheer) => emit('gift', giftPayloadFromCheer(cheer))),
  );
  listener.onChannelSubscriptionGift(
    channelId,
    guard((gift) => emit('gift', giftPayloadFromSubGift(gift))),
  );
  listener.onChannelSubscription(channelId, ({ isGift, userId, userName, userDisplayName }) => {
    // Gifted ones have arrived as a gift.
    if (!isGift) emit('subscribe', { user: toUser(userId, userName, userDisplayName) });
  });
  listener.onChannelSubscriptionMessage(channelId, ({ userId, userName, userDisplayName }) =>
    emit('subscribe', { user: toUser(userId, userName, userDisplayName) }),
  );
  listener.onChannelFollow(channelId, channelId, ({ userId, userName, userDisplayName }) =>
    emit('follow', { user: toUser(userId, userName, userDisplayName) }),
  );
  listener.onChannelRaidTo(channelId, (raid) =>
    emit('share', {
      user: toUser(
        raid.raidingBroadcasterId,
        raid.raidingBroadcasterName,
        raid.raidingBroadcasterDisplayName,
      ),
    }),
  );
  return listener;
}

interface Socket {
  _connection: {
    onReceive: unknown;
    emit(event: unknown, ...values: unknown[]): void;
    disconnect(): void;
  };
}
const socketsOf = (listener: EventSubWsListener): Socket[] => [...Reflect.get(listener, '_sockets').values()];

function parseFrame(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    // The parser's own words quote what viewers wrote.
    throw new Error('Twitch sent a damaged frame');
  }
}

/**
 * The listener drops what is ten minutes old by this machine's clock, which may be wrong: every frame is given its time.
 * And one that it can't read would end the application.
 */
export function startListener(listener: EventSubWsListener, log: Log): void {
  listener.start();
  const guard = createMalformedGuard(log);
  for (const { _connection: connection } of socketsOf(listener)) {
    const emit = connection.emit.bind(connection);
    const receive = guard((text: string) => {
      const frame = parseFrame(text);
      frame.metadata.message_timestamp = new Date().toISOString();
      emit(connection.onReceive, JSON.stringify(frame));
    });
    connection.emit = (event, ...values) =>
      event === connection.onReceive ? receive(String(values[0])) : emit(event, ...values);
  }
}

/**
 * The listener's own `stop` overlooks a socket that is about to try again: it would come back with all its
 * subscriptions, and nobody could end it.
 */
export function closeListener(listener: EventSubWsListener): void {
  const sockets = socketsOf(listener);
  listener.stop();
  // During a disconnect event the next attempt isn't scheduled yet.
  queueMicrotask(() => {
    for (const socket of sockets) socket._connection.disconnect();
  });
}
