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
  _connection: { disconnect(): void };
}

/**
 * The listener's own `stop` overlooks a socket that is about to try again: it would come back with all its
 * subscriptions, and nobody could end it.
 */
export function closeListener(listener: EventSubWsListener): void {
  const sockets: Socket[] = [...Reflect.get(listener, '_sockets').values()];
  listener.stop();
  // During a disconnect event the next attempt isn't scheduled yet.
  queueMicrotask(() => {
    for (const socket of sockets) socket._connection.disconnect();
  });
}
