import { balloonAirOf } from '#shared/stream-overlays/gift-worth.ts';
import { BALLOON_FULL_LEVEL, BALLOON_POP_LIMITS as LIMITS } from '#shared/stream-overlays/limits.ts';
import type { LiveOverlay } from '#shared/stream-overlays/live-config.ts';
import type { BalloonDrop, OverlayGiftPicture } from '#shared/stream-overlays/states.ts';
import { LIKES_PUFF } from '#shared/stream-overlays/states.ts';
import { compact, dropCount, pictureOf, rowOf } from './pictures.ts';
import type { OverlayContext, OverlayTypeEngine, OverlayUpdate } from './type-engine.ts';
import { overlaysOf, update } from './type-engine.ts';

const BALLOON_PUFFS_PER_BATCH = 10;

type Overlay = LiveOverlay<'balloon_pop'>;

interface Balloon {
  /** In Roses. */
  air: number;
  pops: number;
  /** Likes left over, too few for a puff. */
  likes: number;
  gifts: OverlayGiftPicture[];
  drops: BalloonDrop[];
}

const levelOf = (air: number, size: number): number =>
  Math.round(Math.min(1, air / size) * BALLOON_FULL_LEVEL);

function giftIndex(balloon: Balloon, picture: OverlayGiftPicture): number {
  const known = rowOf(balloon.gifts, picture);
  if (known >= 0) return known;
  if (balloon.gifts.length >= LIMITS.gifts) {
    const { table, moved } = compact(balloon.gifts, balloon.drops, LIMITS.gifts - 1);
    balloon.gifts = table;
    // A drop that loses its picture goes on as a puff.
    balloon.drops = balloon.drops.map(([seq, row, ...rest]) => [seq, moved(row), ...rest]);
  }
  balloon.gifts = [...balloon.gifts, picture];
  return balloon.gifts.length - 1;
}

export function balloonPopEngine(context: OverlayContext): OverlayTypeEngine {
  const balloons = new Map<string, Balloon>();
  let seq = 0;

  const overlays = () => overlaysOf(context, 'balloon_pop');

  function balloonOf({ id }: Overlay): Balloon {
    const balloon = balloons.get(id) ?? { air: 0, pops: 0, likes: 0, gifts: [], drops: [] };
    balloons.set(id, balloon);
    return balloon;
  }

  function show(overlay: Overlay): OverlayUpdate {
    const { air, pops, gifts, drops } = balloonOf(overlay);
    const level = levelOf(air, overlay.defaultConfig.popRoses);
    return update(overlay, { stream: context.streamId, seq, pops, level, gifts, drops, visible: true });
  }

  function blow(overlay: Overlay, length: number, row: number, air: number): OverlayUpdate {
    const balloon = balloonOf(overlay);
    const size = overlay.defaultConfig.popRoses;
    const drops = Array.from({ length }, (): BalloonDrop => {
      balloon.air += air;
      const hasPopped = balloon.air >= size;
      if (hasPopped) {
        balloon.pops++;
        balloon.air = Math.min(balloon.air - size, size / 2);
      }
      return [++seq, row, levelOf(balloon.air, size), hasPopped ? 1 : 0];
    });
    balloon.drops = [...balloon.drops, ...drops].slice(-LIMITS.drops);
    return show(overlay);
  }

  function like(overlay: Overlay, count: number): OverlayUpdate[] {
    const balloon = balloonOf(overlay);
    const likes = balloon.likes + count;
    const puffs = Math.min(BALLOON_PUFFS_PER_BATCH, Math.floor(likes / LIMITS.likesPerRose));
    balloon.likes = Math.min(likes - puffs * LIMITS.likesPerRose, LIMITS.likesPerRose);
    return puffs > 0 ? [blow(overlay, puffs, LIKES_PUFF, 1)] : [];
  }

  return {
    reconcile: () => overlays().map(show),
    onGift(gift) {
      const count = dropCount(gift);
      if (!(count > 0)) return [];
      const picture = pictureOf(gift);
      return overlays().map((overlay) =>
        blow(overlay, count, giftIndex(balloonOf(overlay), picture), balloonAirOf(picture.value)),
      );
    },
    onLikeBatch: (_, count) =>
      overlays().flatMap((overlay) => (count > 0 && overlay.defaultConfig.likes ? like(overlay, count) : [])),
  };
}
