import type { GiftLogState } from '#shared/stream-overlays/states.ts';

/** One unit of a gift, on its way into the jar or down the screen. */
export interface GiftDrop {
  /** The stream, a colon and the drop's number. */
  id: string;
  /** It only grows within a stream. */
  seq: number;
  image: string | null;
  value: number;
}

export const coinJarDrops = ({ stream, gifts, drops }: GiftLogState): GiftDrop[] =>
  drops.flatMap(([seq, index]) => {
    const gift = gifts[index];
    return gift ? [{ id: `${stream}:${seq}`, seq, image: gift.image, value: gift.value }] : [];
  });
