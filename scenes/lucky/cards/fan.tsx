/*
 * Plays a draw as a fan of face-down cards. The plan supplies all times, slots and pendulum
 * samples; fanTracks turns them into animation tracks, which DesignRoot receives together with the
 * elements drawn by CardsFan. The hand opens from a pile, the arm swings, the winner is lifted,
 * and at the reveal its copy takes over and flips while the others leave. Consecutive moves of a
 * card must meet in the same pose, or it would jump.
 */
import { LUCKY_FAN_GEOMETRY as FAN, LUCKY_CARD_GEOMETRY } from '#shared/lucky/geometry.ts';
import { toRadians } from '#shared/lucky/plan/math.ts';
import type { FanBlock, FanSlot } from '#shared/lucky/plan/types.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import type { LuckyTrack } from '../motion/frames.ts';
import { luckyFadeFrames, moveFrames, REDUCED_FADE_MS, rotate } from '../motion/frames.ts';
import { boxAt } from '../parts/placement.ts';
import { Card, flipFrames, flipTarget, WinnerFlipCard } from './card.tsx';
import { CardBack } from './card-back.tsx';
import { luckyPilePoses, luckyPose } from './pile.ts';
import {
  cardTracks,
  leaving,
  offsetBetween,
  RevealSetting,
  tallCardReveal,
  winnerTracks,
} from './reveal.tsx';

/**
 * Every card is laid out here, the winner's copy too. The slots' x and y are offsets from this
 * point.
 */
const REST = { x: FAN.restX, y: FAN.restY };
/**
 * The arm turns about this point, below the resting cards.
 */
const PIVOT_Y = FAN.restY + FAN.pivotRadius;
const PIP_BOX = boxAt({ x: FAN.restX, y: PIVOT_Y - FAN.pipRadius }, 46);
/**
 * The fade starts this much before the sweep, so the pip is fully visible when it begins to swing.
 */
const PIP_LEAD_IN_MS = 240;

const inHand = ({ x, y, angleDeg }: FanSlot) => ({ x, y, rotate: angleDeg });

/** Drawn out of the hand along its own axis. */
const lifted = ({ x, y, angleDeg }: FanSlot) => ({
  x: x + FAN.liftPx * Math.sin(toRadians(angleDeg)),
  y: y - FAN.liftPx * Math.cos(toRadians(angleDeg)),
  rotate: angleDeg,
});

/**
 * One unbroken run of moves for each card: open, then either settle as the winner or leave.
 */
function handTracks(fan: FanBlock, seed: number, reducedEffects: boolean): LuckyTrack[] {
  const pile = luckyPilePoses(fan.slots.length, seed);
  return fan.slots.flatMap((card) => {
    const held = inHand(card);
    // With reduced effects the card starts where it will be held, so opening moves nothing. The
    // pile has one pose per card, so slots must count up from 0.
    const from = luckyPose(reducedEffects ? held : pile[card.slot]);
    // Cards open one after another: with a stagger of 40 ms, slot 3 starts 120 ms after slot 0.
    const open = moveFrames(
      fan.openStartMs + card.slot * fan.openStaggerMs,
      fan.openMs,
      from,
      luckyPose(held),
      fan.openEasing,
    );
    // The winner gets no exit, because winnerTracks hides it at the reveal. It has to end in the
    // lifted pose, where its copy starts.
    if (card.slot === fan.winnerSlot) {
      return cardTracks(
        card.slot,
        [...open, ...moveFrames(fan.settleStartMs, fan.settleMs, luckyPose(held), luckyPose(lifted(card)))],
        null,
      );
    }
    // The losers sink by 60 pixels and shrink a little, and are gone after 70% of the reveal.
    return cardTracks(
      card.slot,
      open,
      leaving(fan.revealStartMs, 0.7 * fan.revealMs, held, { ...held, y: held.y + 60, scale: 0.94 }),
    );
  });
}

function armTracks(fan: FanBlock, winner: FanSlot, reducedEffects: boolean): LuckyTrack[] {
  // A plan without samples is treated like reduced effects: the arm does not swing, but fades in
  // already pointing at the winner, just before the winner is lifted.
  const swings = fan.pendulum.length > 0 && !reducedEffects;
  const fadeIn = swings
    ? luckyFadeFrames(fan.sweepStartMs - PIP_LEAD_IN_MS, PIP_LEAD_IN_MS)
    : luckyFadeFrames(fan.settleStartMs - REDUCED_FADE_MS, REDUCED_FADE_MS);
  const samples = swings ? fan.pendulum : [{ offset: 0, deg: winner.angleDeg }];
  // An offset is a share of the sweep: 0.25 of a 4000 ms sweep lies 1000 ms after its start.
  // Turning and fading are separate tracks on the same arm. The winning gem fades in while the
  // winner is lifted.
  return [
    [
      '.lucky-fan__arm',
      samples.map(({ offset, deg }) => ({
        at: fan.sweepStartMs + offset * fan.sweepMs,
        transform: rotate(deg),
      })),
    ],
    ['.lucky-fan__arm', [...fadeIn, ...luckyFadeFrames(fan.revealStartMs, 300, 1, 0)]],
    ['.lucky-fan__gem--win', luckyFadeFrames(fan.settleStartMs, fan.settleMs)],
  ];
}

function fanTracks({ play, plan, reducedEffects }: LuckyScript<'fan'>): LuckyTrack[] {
  const { fan } = plan;
  // Looked up by position here, but compared by slot number in handTracks, so the plan's slots
  // must be in order. Without a winner there are no tracks at all.
  const winner = fan.slots[fan.winnerSlot];
  if (!winner) return [];
  // The flip waits for 15% of the reveal and ends together with the move: in a reveal of 1000 ms
  // it runs from 150 to 1000.
  return [
    ...handTracks(fan, plan.seed, reducedEffects),
    ...armTracks(fan, winner, reducedEffects),
    ...winnerTracks({
      slot: fan.winnerSlot,
      startMs: fan.revealStartMs,
      durationMs: fan.revealMs,
      endMs: plan.durationMs,
      from: lifted(winner),
      to: { ...offsetBetween(REST, tallCardReveal(play).centre), scale: LUCKY_CARD_GEOMETRY.winnerScale },
      titleDelayMs: 250,
    }),
    [flipTarget('winner'), flipFrames(fan.revealStartMs + 0.15 * fan.revealMs, 0.85 * fan.revealMs)],
  ];
}

/** A hand of cards, face down; a pip swings over it and comes to rest on the winner. */
export function CardsFan(props: LuckyDesignProps<'fan'>) {
  const { play, plan, theme } = props;
  // The hand holds only backs; the one face is in the winner's copy. The arm's origin is counted
  // from the top of its own box, which puts it on the pivot.
  return (
    <DesignRoot {...props} tracksOf={fanTracks}>
      <RevealSetting play={play} theme={theme} layout={tallCardReveal(play)} />
      {plan.fan.slots.map(({ slot }) => (
        <Card key={slot} name={slot} at={REST} variant="spotlight">
          <CardBack theme={theme} />
        </Card>
      ))}
      <div
        className="lucky-fan__arm"
        style={{ ...PIP_BOX, transformOrigin: `50% ${PIVOT_Y - PIP_BOX.top}px` }}
      >
        <div className="lucky-fan__beam lucky-glow" />
        <div className="lucky-fan__gem" />
        <div className="lucky-fan__gem lucky-fan__gem--win" />
      </div>
      <Card name="winner" at={REST} variant="spotlight">
        <WinnerFlipCard play={play} theme={theme} variant="spotlight" />
      </Card>
    </DesignRoot>
  );
}
