/*
 * Lays the cards out as a fanned hand, moves a highlight along a precomputed path, and at the end
 * draws the lit card while the others sink and fade. fanDeal gives both the order of the cards and
 * the path, and stepAt turns progress into the index that is lit now.
 */
import { useMemo } from 'react';
import type { Placement } from '../parts/cards.tsx';
import { CardTable, FlipCard, Gem } from '../parts/cards.tsx';
import { LuckyTimer } from '../parts/themed.tsx';
import { fanDeal } from './deals.ts';
import type { DesignDef, SpinnerProps } from './design.ts';
import { stepAt } from './draws.ts';

const CARD = { width: 118, height: 168, text: 30 };
const DRAWN: Placement = { x: 0, y: -34, scale: 1.32, level: 30 };
/** A card grows from a point below it, which lifts its centre further. */
const DRAWN_CENTRE = { x: 0, y: -77 };

/** `offset` counts cards from the middle of the hand. */
const fanAt = (offset: number, lift: number): Placement => ({
  x: offset * 66,
  y: offset ** 2 * 6 - lift,
  turn: offset * 9,
});

function CardFanSpinner({ style, spin, progress, landed }: SpinnerProps) {
  const { order, path } = useMemo(() => fanDeal(spin), [spin]);
  const lit = stepAt(path, progress);
  // Five cards get offsets from -2 to 2; the last then lies 132 to the right, 24 down and turned
  // by 18 degrees.
  const offsetOf = (index: number) => index - (order.length - 1) / 2;

  function place(index: number): Placement {
    // Later cards overlap earlier ones. The drawn card's level of 30 tops them while the hand has
    // fewer than 30 cards.
    const level = index + 1;
    if (!landed) return { ...fanAt(offsetOf(index), index === lit ? 22 : 0), level };
    return index === lit ? DRAWN : { ...fanAt(offsetOf(index), -30), opacity: 0.25, level };
  }

  return (
    <CardTable kind="fan" winnerAt={DRAWN_CENTRE} style={style} spin={spin} landed={landed}>
      {[...order.entries()].map(([index, segment]) => (
        <FlipCard
          key={index}
          style={style}
          spin={spin}
          segment={segment}
          size={CARD}
          at={place(index)}
          flipped={landed && index === lit}
          hot={index === lit}
        />
      ))}
      <Gem x={offsetOf(lit) * 104} y={offsetOf(lit) ** 2 * 9 - 134} gone={landed} />
    </CardTable>
  );
}

export const cardFan: DesignDef = {
  Spinner: CardFanSpinner,
  Timer: LuckyTimer,
  // The first place on the path is where the light starts, so it isn't a tick.
  ticks: (spin) => fanDeal(spin).path.length - 1,
};
