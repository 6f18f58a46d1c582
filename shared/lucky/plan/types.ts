/*
 * Describes what a planner of lucky plays takes in and what it hands back. The result is a head
 * that all designs share, joined with one block under a key named after its design. `kind` and
 * `design` tell the members of that union apart, so a check on `design` is enough to reach the
 * right block. Blocks hold plain data only: times, angles, places, ids, and easings as strings.
 */
import type { LuckyKind } from '../live-config.ts';
import type { LuckyFireOn } from '../play-config.ts';

// Every time counts in milliseconds from the start of the play.

export type LuckyCueName = 'whoosh' | 'tick' | 'riffle' | 'deal' | 'flip' | 'land';

export interface LuckyCue {
  cue: LuckyCueName;
  /**
   * Counts from the start of the play like the other times, not from the start of the motion that
   * `progress` measures.
   */
  atMs: number;
  /** Where in the main motion it falls, 0 to 1. */
  progress: number;
}

export interface LuckyPlanPhase {
  name: string;
  startMs: number;
  durationMs: number;
}

/**
 * A play message carries these three figures too, so a change here changes the message as well as
 * the plan.
 */
export type LuckyTimeline = { durationMs: number; landMs: number; fireMs: number };

export interface LuckyPlanItem {
  id: string;
  weight: number;
}

export interface LuckyPlannerInput {
  items: readonly LuckyPlanItem[];
  /**
   * The winner is settled before planning starts: a plan leads up to this item and doesn't choose
   * it.
   */
  winnerId: string;
  seed: number;
  pace: number;
  holdMs: number;
  fireOn: LuckyFireOn;
  /** Changes speeds and blur, never a time. */
  reducedEffects: boolean;
}

/**
 * The looser form of the planner's input. `Partial` makes every field optional, and the fields
 * repeated below become required again; seed, pace, hold, `fireOn` and `reducedEffects` may be
 * missing and need a value before a planner can take them.
 */
export interface LuckyPlanInput extends Partial<LuckyPlannerInput> {
  kind: LuckyKind;
  design: string;
  items: readonly LuckyPlanItem[];
  winnerId: string;
}

export interface BlurSample {
  offset: number;
  opacity: number;
}

export interface WheelSlice {
  id: string;
  index: number;
  startDeg: number;
  endDeg: number;
  sweepDeg: number;
  midDeg: number;
  fraction: number;
}

export interface ClassicBlock {
  slices: WheelSlice[];
  winnerIndex: number;
  targetAngleDeg: number;
  laps: number;
  rotationDeg: number;
  windupDeg: number;
  spinStartMs: number;
  windupMs: number;
  decelMs: number;
  spinMs: number;
  peakDegPerSecond: number;
  maxDegPerSecond: number;
  keyframes: { offset: number; rotateDeg: number; easing?: string }[];
  blur: BlurSample[];
  flicksMs: number[];
}

/**
 * Common to the two designs that scroll a strip of items: the reel adds horizontal ends, the
 * carousel vertical ones. It isn't exported, so other files meet it only through those two blocks.
 */
interface StripBlock {
  startIndex: number;
  winnerIndex: number;
  distancePx: number;
  scrollStartMs: number;
  scrollMs: number;
  easing: string;
  blur: BlurSample[];
  ticksMs: number[];
}

export interface ReelBlock extends StripBlock {
  /** Item ids, left to right. */
  tiles: string[];
  jitterPx: number;
  startX: number;
  endX: number;
  peakTilesPerSecond: number;
}

export interface CarouselBlock extends StripBlock {
  /** Item ids, from the bottom up. */
  rows: string[];
  startY: number;
  endY: number;
  peakRowsPerSecond: number;
  settleMs: number;
}

export interface OrbitBlock {
  count: number;
  winnerIndex: number;
  startIndex: number;
  laps: number;
  startDeg: number;
  endDeg: number;
  spinStartMs: number;
  spinMs: number;
  easing: string;
  settleMs: number;
  peakDegPerSecond: number;
  ticksMs: number[];
}

/** `x` and `y` are the card's centre on the stage. */
export interface GridSlot {
  slot: number;
  row: number;
  col: number;
  x: number;
  y: number;
}

/**
 * Used by both the spotlight and the tiles design, so a change to it reaches two blocks.
 */
export interface CardGrid {
  count: number;
  cols: number;
  rows: number;
  slots: GridSlot[];
  width: number;
  height: number;
}

/**
 * Part of the spotlight and the top-card block. It doesn't hold the end of the cut: the top-card
 * planner reads that from the same `planCut` result, and starts the slide there.
 */
export interface CutBlock {
  cutStartMs: number;
  cutPassMs: number;
  cutPasses: number;
}

export interface SpotlightBlock extends CutBlock {
  grid: CardGrid;
  loop: number[];
  winnerSlot: number;
  startSlot: number;
  laps: number;
  hopMinMs: number;
  dealStartMs: number;
  dealStaggerMs: number;
  dealFlightMs: number;
  dealEasing: string;
  selectStartMs: number;
  selectMs: number;
  /** `atMs` is the arrival. */
  hops: { slot: number; atMs: number; durationMs: number }[];
  selectorKeyframes: { offset: number; slot: number }[];
  settleStartMs: number;
  settleMs: number;
  revealStartMs: number;
  revealOthersMs: number;
  revealWinnerMs: number;
}

/**
 * The planner leaves no gap between these steps. A start that is moved alone would open a gap or
 * make two steps overlap.
 */
export interface TopCardBlock extends CutBlock {
  slideStartMs: number;
  slideMs: number;
  slideEasing: string;
  auraStartMs: number;
  auraMs: number;
  flipStartMs: number;
  flipMs: number;
  nameplateStartMs: number;
  nameplateMs: number;
}

/** `x` and `y` count from where the middle card rests. */
export interface FanSlot {
  slot: number;
  angleDeg: number;
  x: number;
  y: number;
}

/**
 * Extends no `CutBlock`, so a fan has no cut times, and its cards lie in angled slots instead of a
 * `CardGrid`.
 */
export interface FanBlock {
  slots: FanSlot[];
  winnerSlot: number;
  openStartMs: number;
  openStaggerMs: number;
  openMs: number;
  openEasing: string;
  sweepStartMs: number;
  sweepMs: number;
  pendulum: { offset: number; deg: number }[];
  settleStartMs: number;
  settleMs: number;
  revealStartMs: number;
  revealMs: number;
}

export interface TilesBlock {
  grid: CardGrid;
  winnerSlot: number;
  /** For each pass, the slot in which each tile ends it. */
  passes: number[][];
  shuffleStartMs: number;
  /**
   * One length for all passes: `passes` holds slots and no times.
   */
  shufflePassMs: number;
  shuffleEasing: string;
  pickStartMs: number;
  pickMs: number;
  flipStartMs: number;
  flipMs: number;
  revealStartMs: number;
  revealMs: number;
}

/**
 * Extends the timeline, so a whole plan fits wherever just the three timeline figures are asked
 * for.
 */
export interface LuckyPlanHead extends LuckyTimeline {
  pace: number;
  seed: number;
  winnerId: string;
  revealEndMs: number;
  exitStartMs: number;
  phases: LuckyPlanPhase[];
  cues: LuckyCue[];
}

/**
 * The intersection spreads over the union, so every member has the head's fields. A new design
 * needs a member here, with its block.
 */
export type LuckyPlan = LuckyPlanHead &
  (
    | { kind: 'wheel'; design: 'classic'; wheel: ClassicBlock }
    | { kind: 'wheel'; design: 'reel'; reel: ReelBlock }
    | { kind: 'wheel'; design: 'carousel'; carousel: CarouselBlock }
    | { kind: 'wheel'; design: 'orbit'; orbit: OrbitBlock }
    | { kind: 'cards'; design: 'spotlight'; spotlight: SpotlightBlock }
    | { kind: 'cards'; design: 'topcard'; topcard: TopCardBlock }
    | { kind: 'cards'; design: 'fan'; fan: FanBlock }
    | { kind: 'cards'; design: 'tiles'; tiles: TilesBlock }
  );

/**
 * Picks the member with the given design: for 'topcard' that is the head plus `kind: 'cards'` and
 * a `topcard` block. A planner that returns this type can't hand back another design's block.
 */
export type LuckyPlanOf<Design extends LuckyPlan['design']> = Extract<LuckyPlan, { design: Design }>;
