import { COIN_JAR_LIMITS, GIFT_RAIN_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { GiftLogDrop, OverlayGiftPicture } from '#shared/stream-overlays/states.ts';
import { compact, dropCount, pictureOf, rowOf } from './pictures.ts';
import type { OverlayContext, OverlayTypeEngine } from './type-engine.ts';
import { updateAll } from './type-engine.ts';

export function giftLogEngine(context: OverlayContext, type: 'coin_jar' | 'gift_rain'): OverlayTypeEngine {
  const limits = type === 'coin_jar' ? COIN_JAR_LIMITS : GIFT_RAIN_LIMITS;
  let seq = 0;
  let gifts: OverlayGiftPicture[] = [];
  let drops: GiftLogDrop[] = [];

  const reconcile = () =>
    updateAll(context, type, { stream: context.streamId, seq, gifts, drops, visible: true });

  return {
    reconcile,
    onGift(gift) {
      const length = dropCount(gift);
      if (!(length > 0)) return [];
      const picture = pictureOf(gift);
      if (rowOf(gifts, picture) < 0) gifts = [...gifts, picture];
      const row = rowOf(gifts, picture);
      drops = [...drops, ...Array.from({ length }, (): GiftLogDrop => [++seq, row])].slice(-limits.drops);
      if (gifts.length > limits.gifts) {
        const { table, moved } = compact(gifts, drops, limits.gifts);
        gifts = table;
        drops = drops.map(([number, old]): GiftLogDrop => [number, moved(old)]).filter(([, now]) => now >= 0);
      }
      return reconcile();
    },
  };
}
