import { safeMediaUrl } from '#shared/stream-overlays/clean.ts';
import { KING_OF_THE_HILL_LIMITS as LIMITS } from '#shared/stream-overlays/limits.ts';
import type { KingEntry, KingRecentGift } from '#shared/stream-overlays/states.ts';
import { coinsOf, toOverlayViewer, viewerKey } from './events.ts';
import { Ranking } from './ranking.ts';
import type { OverlayContext, OverlayTypeEngine } from './type-engine.ts';
import { updateAll } from './type-engine.ts';

export function kingOfTheHillEngine(context: OverlayContext): OverlayTypeEngine {
  let seq = 0;
  let reign = 0;
  let king: KingEntry | null = null;
  let kingKey: string | null = null;
  let rivals = new Ranking(LIMITS.challengers);
  let recent: KingRecentGift[] = [];

  function reconcile() {
    const challengers = rivals.top.map(({ viewer, value }) => ({ viewer, score: value }));
    const state = { stream: context.streamId, seq, reign, king, challengers, recent, visible: true };
    return updateAll(context, 'king_of_the_hill', state);
  }

  return {
    reconcile,
    onGift(gift) {
      const amount = Math.round(coinsOf(gift));
      if (!(amount > 0)) return [];
      const viewer = toOverlayViewer(gift.viewer);
      const key = viewerKey(gift.viewer) ?? `name:${viewer.name.toLowerCase()}`;
      recent = [...recent, { seq: ++seq, image: safeMediaUrl(gift.giftImageUrl), amount }].slice(
        -LIMITS.recent,
      );

      const toBeat = king?.score ?? 0;
      if (key === kingKey) {
        king = { viewer, score: toBeat + amount };
        return reconcile();
      }
      const { value: score } = rivals.add(key, viewer, amount);
      if (score > toBeat) {
        king = { viewer, score };
        kingKey = key;
        // Everybody starts anew, the old king too.
        rivals = new Ranking(LIMITS.challengers);
        reign++;
      }
      return reconcile();
    },
  };
}
