import type { GiftValueUnit, LivePlatform } from '#shared/live/platforms.ts';
import type { LikeBatch } from '../audience/likes.ts';
import type { ChatMessage } from '../effects/chat.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { Live } from '../live.ts';
import type { Effect } from '../run-effects.ts';
import { liveCapabilities } from '../status.ts';
import type { Viewer } from '../viewer.ts';

export type MuteWheelEngagement = 'follower' | 'subscribe' | 'share';

export interface MuteWheelGiftInput {
  canonicalGiftId: string;
  newUnits: number;
  /** Of one unit. */
  value: { amount: number; unit: string };
  nativeUnit: GiftValueUnit;
  viewerKey: string;
  viewerName: string | null;
}

/** The wheel that mutes the streamer. It decides by itself what counts for a spin. */
export interface MuteWheelEngine {
  startSession(platform: LivePlatform): void;
  endSession(): void;
  isLive(): boolean;
  onGift(gift: MuteWheelGiftInput): void;
  onEngagement(type: MuteWheelEngagement, viewerName: string | null): void;
  onLikes(viewerKey: string, count: number, viewerName: string): void;
  onChat(text: string, isSubscriber: boolean, viewerName: string | null): void;
}

export function feedMuteWheelGift(live: Live, gift: NormalizedGiftEvent): void {
  const { muteWheel } = live.deps;
  const { canonicalGiftId, newUnits, value, senderKey: viewerKey, sender } = gift;
  if (newUnits === 0 || !muteWheel.isLive()) return;
  const { giftValueUnit: nativeUnit } = liveCapabilities(live);
  const viewerName = sender.nickname;
  muteWheel.onGift({ canonicalGiftId, newUnits, value, nativeUnit, viewerKey, viewerName });
}

export const muteWheelEngagement = (type: MuteWheelEngagement): Effect<Viewer> =>
  function feedMuteWheelEngagement({ deps }, { sender }) {
    if (deps.muteWheel.isLive()) deps.muteWheel.onEngagement(type, sender.nickname);
  };

export function feedMuteWheelLikes({ deps }: Live, { likerKey, batchCount, name }: LikeBatch): void {
  if (deps.muteWheel.isLive()) deps.muteWheel.onLikes(likerKey, batchCount, name);
}

export function feedMuteWheelChat({ deps }: Live, { text, isSubscriber, sender }: ChatMessage): void {
  if (deps.muteWheel.isLive()) deps.muteWheel.onChat(text, isSubscriber, sender.nickname);
}
