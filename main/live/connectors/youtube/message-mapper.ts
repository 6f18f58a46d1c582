import type { LiveViewerEvents } from '#shared/live/events.ts';
import { RecentMap } from '../../recent-map.ts';
import type { ChatMessage } from './chat-messages.ts';
import {
  chatPayloadFromMessage,
  giftPayloadFromMemberships,
  giftPayloadFromSuperChat,
  giftPayloadFromSuperSticker,
  readJewelGift,
  userFromAuthorDetails,
} from './chat-messages.ts';

const COMBO_TTL_MS = 600_000;
const SEEN_MESSAGE_CAP = 4096;

export type ViewerEvent = {
  [E in 'chat' | 'gift' | 'subscribe']: { event: E; payload: LiveViewerEvents[E] };
}['chat' | 'gift' | 'subscribe'];
export type ChatEvent = ViewerEvent | { event: 'end' };

/** Turns chat messages into events. It remembers what it has seen: a reopened stream begins with known messages. */
export class YouTubeMessageMapper {
  private readonly seen = new RecentMap<true>(Number.POSITIVE_INFINITY, SEEN_MESSAGE_CAP);
  /** Units counted of each jewel gift: its message comes again, with a higher count, while the combo runs. */
  private readonly combos = new RecentMap<number>(COMBO_TTL_MS, SEEN_MESSAGE_CAP);

  map(message: ChatMessage, now: number): ChatEvent[] {
    const { id } = message;
    const type = message.snippet?.type;
    if (type === 'chatEndedEvent') return [{ event: 'end' }];
    if (type === 'giftEvent') return this.mapGiftEvent(message, now);
    if (id) {
      if (this.seen.has(id)) return [];
      this.seen.set(id, true, now);
    }
    switch (type) {
      case 'textMessageEvent':
        return [{ event: 'chat', payload: chatPayloadFromMessage(message) }];
      case 'superChatEvent':
        return [{ event: 'gift', payload: giftPayloadFromSuperChat(message) }];
      case 'superStickerEvent':
        return [{ event: 'gift', payload: giftPayloadFromSuperSticker(message) }];
      case 'membershipGiftingEvent':
        return [{ event: 'gift', payload: giftPayloadFromMemberships(message) }];
      case 'newSponsorEvent':
      case 'memberMilestoneChatEvent':
        return [{ event: 'subscribe', payload: { user: userFromAuthorDetails(message.authorDetails) } }];
      default:
        return [];
    }
  }

  private mapGiftEvent(message: ChatMessage, now: number): ChatEvent[] {
    this.combos.prune(now);
    const { units, unit } = readJewelGift(message);
    const counted = (message.id && this.combos.get(message.id)) || 0;
    if (message.id) this.combos.set(message.id, Math.max(units, counted), now);
    return Array.from({ length: Math.max(0, units - counted) }, () => ({ event: 'gift', payload: unit }));
  }
}
