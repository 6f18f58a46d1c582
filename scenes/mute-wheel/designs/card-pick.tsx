/*
 * Draws a short row of cards that squeeze together and spread out again several times, after which
 * the middle one, the winner, rises and flips. pickDeal settles the faces and stacking orders once
 * per spin. From there place turns progress alone into a position, so a frame can be drawn without
 * knowing the one before it.
 */
import { useMemo } from 'react';
import type { Placement } from '../parts/cards.tsx';
import { CardTable, FlipCard } from '../parts/cards.tsx';
import { LuckyTimer } from '../parts/themed.tsx';
import { PICK_GATHERS, pickDeal } from './deals.ts';
import type { DesignDef, SpinnerProps } from './design.ts';

const CARD = { width: 132, height: 186, text: 34 };
const PITCH = 146;
const LIFT = 30;
const PICK_SHUFFLE_END = 0.78;

/** No card ever changes its place: alike backs and a changing overlap make them look shuffled. */
function CardPickSpinner({ style, spin, progress, landed }: SpinnerProps) {
  const { mid, faces, layers } = useMemo(() => pickDeal(spin), [spin]);

  function place(index: number): Placement {
    const offset = index - (faces.length - 1) / 2;
    const x = offset * PITCH;
    if (progress < PICK_SHUFFLE_END) {
      const share = progress / PICK_SHUFFLE_END;
      // Back to 0 at each quarter of share, with every squeeze weaker than the last: about 0.96 at
      // share 1/8, but 0.69 at 7/8.
      const gather = Math.abs(Math.sin(PICK_GATHERS * Math.PI * share)) * (1 - 0.35 * share);
      // The stacking order changes just as gather reaches 0. The cards are then 146 apart and 132
      // wide, so nothing overlaps and the swap can't be seen. share stays below 1 here, which
      // keeps the layer index at 3 or less.
      const level = 1 + (layers[Math.floor(PICK_GATHERS * share)]?.[index] ?? 0);
      return { x: x * (1 - gather), y: -14 * gather, turn: offset * 5 * gather, level };
    }
    const lift = (progress - PICK_SHUFFLE_END) / (1 - PICK_SHUFFLE_END);
    if (index === mid) return { x, y: -LIFT * lift, scale: 1 + 0.16 * lift, level: 9 };
    return { x, y: 0, opacity: landed ? 0.22 : 1 - 0.35 * lift };
  }

  return (
    <CardTable kind="pick" winnerAt={place(mid)} style={style} spin={spin} landed={landed}>
      {[...faces.entries()].map(([index, segment]) => (
        <FlipCard
          key={index}
          style={style}
          spin={spin}
          segment={segment}
          size={CARD}
          at={place(index)}
          flipped={landed && index === mid}
        />
      ))}
    </CardTable>
  );
}

export const cardPick: DesignDef = {
  Spinner: CardPickSpinner,
  Timer: LuckyTimer,
  ticks: () => 2 * PICK_GATHERS,
};
