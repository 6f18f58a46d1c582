/*
 * Deals cards from a pile into a grid, lets a frame hop over them and carries the winner to the
 * reveal spot. spotlightTracks turns the plan's slots and times into keyframe tracks, and
 * CardsSpotlight draws the elements those tracks move. Each card is laid out in its own slot, so
 * an empty pose means "at home" and the pile is an offset from there. The drawing and the tracks
 * both take their reveal centre from tallCardReveal, which keeps them in agreement.
 */
import { LUCKY_CARD_GEOMETRY } from '#shared/lucky/geometry.ts';
import type { SpotlightBlock } from '#shared/lucky/plan/types.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import type { LuckyTrack } from '../motion/frames.ts';
import { luckyFadeFrames, moveFrames } from '../motion/frames.ts';
import type { Point } from '../parts/placement.ts';
import { boxAt } from '../parts/placement.ts';
import { DealtCards, flipFrames, flipTarget } from './card.tsx';
import { luckyCutFrames, luckyPilePoses, luckyPose } from './pile.ts';
import {
  cardTracks,
  leaving,
  offsetBetween,
  PLATE_DELAY_MS,
  RevealSetting,
  tallCardReveal,
  winnerTracks,
} from './reveal.tsx';

const { spotlight: CARD, stageCenterX, stageCenterY, winnerScale } = LUCKY_CARD_GEOMETRY;
const PILE = { x: stageCenterX, y: stageCenterY };
const SELECTOR_PAD = 12;
/**
 * Centred on the origin, so that a slot's stage coordinates serve as the selector's translation as
 * they stand. The pad counts on both sides, which adds 24 px to the card's width and height.
 */
const SELECTOR_BOX = boxAt({ x: 0, y: 0 }, CARD.width + 2 * SELECTOR_PAD, CARD.height + 2 * SELECTOR_PAD);
const SELECTOR_LEAD_IN_MS = 220;
const HOP_EASE = 'cubic-bezier(0.45, 0, 0.4, 1)';
const SETTLE_EASE = 'cubic-bezier(0.4, 0, 0.6, 1)';

/**
 * A slot the grid doesn't have falls back to the pile's centre.
 */
const centreOf = ({ grid }: SpotlightBlock, slot: number): Point => grid.slots[slot] ?? PILE;

function dealTracks(block: SpotlightBlock, seed: number): LuckyTrack[] {
  const { grid, dealFlightMs } = block;
  return luckyPilePoses(grid.count, seed, PILE).flatMap((pose, slot): LuckyTrack[] => {
    const rest = { ...pose, ...offsetBetween(centreOf(block, slot), pose) };
    // With a start of 500 ms and a stagger of 80, slot 3 leaves at 740. If its flight takes 400
    // ms, it turns from 800 to 1080 and lands at 1140, so the flip lies wholly within the flight.
    const dealtAt = block.dealStartMs + slot * block.dealStaggerMs;
    const way = [
      ...luckyCutFrames(rest, slot, grid.count, block),
      ...moveFrames(dealtAt, dealFlightMs, luckyPose(rest), luckyPose(), block.dealEasing),
    ];
    // The winner gets no exit here, because winnerTracks moves it at the same time as the others
    // leave.
    const exit =
      slot === block.winnerSlot
        ? null
        : leaving(block.revealStartMs, block.revealOthersMs, {}, { y: 40, scale: 0.9 });
    return [
      ...cardTracks(slot, way, exit),
      [flipTarget(slot), flipFrames(dealtAt + 0.15 * dealFlightMs, 0.7 * dealFlightMs)],
    ];
  });
}

function selectorTracks(block: SpotlightBlock, revealAt: Point): LuckyTrack[] {
  const { hops, selectStartMs, settleStartMs, settleMs } = block;
  const over = (slot: number, scale = 1) => luckyPose({ ...centreOf(block, slot), scale });
  // With hops the frame is fully visible when the selection starts. Without them it appears during
  // the first half of the settle, already on the winner.
  const fadeIn =
    hops.length > 0
      ? luckyFadeFrames(selectStartMs - SELECTOR_LEAD_IN_MS, SELECTOR_LEAD_IN_MS)
      : luckyFadeFrames(settleStartMs, settleMs / 2);
  // Opacity and transform are separate tracks, as their times differ. The frame swells to 1.06
  // halfway through the settle, then travels with the winner's start, duration and final scale, so
  // it stays around the card. The two rings cross-fade meanwhile.
  return [
    ['.lucky-selector', fadeIn],
    [
      '.lucky-selector',
      [
        { at: selectStartMs, transform: over(block.startSlot), easing: HOP_EASE },
        // The last hop ends with the settle's first frame.
        ...hops.slice(0, -1).map(({ slot, atMs }) => ({ at: atMs, transform: over(slot), easing: HOP_EASE })),
        { at: settleStartMs, transform: over(block.winnerSlot), easing: SETTLE_EASE },
        { at: settleStartMs + settleMs / 2, transform: over(block.winnerSlot, 1.06), easing: SETTLE_EASE },
        ...moveFrames(
          block.revealStartMs,
          block.revealWinnerMs,
          over(block.winnerSlot),
          luckyPose({ ...revealAt, scale: winnerScale }),
        ),
      ],
    ],
    ['.lucky-ring--seeking', luckyFadeFrames(settleStartMs, settleMs, 1, 0)],
    ['.lucky-ring--won', luckyFadeFrames(settleStartMs, settleMs)],
  ];
}

function spotlightTracks({ play, plan }: LuckyScript<'spotlight'>): LuckyTrack[] {
  const { spotlight: block } = plan;
  const { centre } = tallCardReveal(play);
  // Three rows of cards reach down to where these two stand.
  const lateLines = block.grid.rows >= 3 ? luckyFadeFrames(block.revealStartMs + PLATE_DELAY_MS, 300) : [];
  return [
    ...dealTracks(block, plan.seed),
    ...selectorTracks(block, centre),
    ...winnerTracks({
      slot: block.winnerSlot,
      startMs: block.revealStartMs,
      durationMs: block.revealWinnerMs,
      endMs: plan.durationMs,
      from: {},
      to: { ...offsetBetween(centreOf(block, block.winnerSlot), centre), scale: winnerScale },
      titleDelayMs: 250,
    }),
    ['.lucky-by, .lucky-next', lateLines],
  ];
}

/** The cards are dealt face up, and a frame hops over them until it rests on the winner. */
export function CardsSpotlight(props: LuckyDesignProps<'spotlight'>) {
  const { play, plan, theme } = props;
  return (
    <DesignRoot {...props} tracksOf={spotlightTracks}>
      <RevealSetting play={play} theme={theme} layout={tallCardReveal(play)} />
      <DealtCards play={play} theme={theme} variant="spotlight" grid={plan.spotlight.grid} />
      <div className="lucky-selector" style={SELECTOR_BOX}>
        <div className="lucky-ring lucky-ring--seeking" />
        <div className="lucky-ring lucky-ring--won" />
      </div>
    </DesignRoot>
  );
}
