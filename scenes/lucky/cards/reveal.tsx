import { LUCKY_CARD_GEOMETRY } from '#shared/lucky/geometry.ts';
import { LUCKY_EASING } from '#shared/lucky/plan/timing.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyDesignProps } from '../design-props.ts';
import type { LuckyTrack } from '../motion/frames.ts';
import { luckyFadeFrames, luckyRevealFrames, moveFrames } from '../motion/frames.ts';
import { ResultPlate, TitleLine, ViewerLines } from '../parts/overlays.tsx';
import type { Point } from '../parts/placement.ts';
import { boxAt, luckyPlateTopAbove } from '../parts/placement.ts';
import { cardTarget } from './card.tsx';
import type { Pose } from './pile.ts';
import { luckyPose } from './pile.ts';

/** Where the winner is shown, with the title above it and the plate below. */
export interface RevealLayout {
  centre: Point;
  titleTop: number;
  plateTop: number;
  auraSize: number;
}

/** All three move up together, as far as the plate must to clear the lines at the bottom. */
export function revealLayout(
  play: LuckyPlayMessage,
  preferredY: number,
  room: Record<'title' | 'plate' | 'aura', number>,
): RevealLayout {
  const plateTop = luckyPlateTopAbove(play, preferredY + room.plate);
  const y = plateTop - room.plate;
  return {
    centre: { x: LUCKY_CARD_GEOMETRY.stageCenterX, y },
    titleTop: y - room.title,
    plateTop,
    auraSize: room.aura,
  };
}

/** Of the spotlight and the fan. */
export const tallCardReveal = (play: LuckyPlayMessage): RevealLayout =>
  revealLayout(play, 500, { title: 312, plate: 254, aura: 880 });

export const RevealSetting = ({
  play,
  theme,
  layout,
}: Pick<LuckyDesignProps, 'play' | 'theme'> & { layout: RevealLayout }) => (
  <>
    <div className="lucky-aura lucky-glow" style={boxAt(layout.centre, layout.auraSize)} />
    <TitleLine play={play} place={{ top: layout.titleTop }} />
    <ResultPlate play={play} place={{ top: layout.plateTop }} glyph={theme.emblem.glyph} />
    <ViewerLines play={play} />
  </>
);

export const PLATE_DELAY_MS = 300;

export const auraTracks = (startMs: number, fadeMs: number, endMs: number): LuckyTrack[] => [
  ['.lucky-aura', luckyFadeFrames(startMs, fadeMs)],
  [
    '.lucky-aura',
    moveFrames(startMs, endMs - startMs, 'rotate(0deg)', `rotate(${(endMs - startMs) / 200}deg)`, 'linear'),
  ],
];

interface WinnerReveal {
  slot: number;
  startMs: number;
  durationMs: number;
  /** The end of the play. */
  endMs: number;
  from: Partial<Pose>;
  to: Partial<Pose>;
  titleDelayMs: number;
}

/** The winner's copy takes over from its card in one frame, and comes forward. */
export const winnerTracks = ({
  slot,
  startMs,
  durationMs,
  endMs,
  from,
  to,
  titleDelayMs,
}: WinnerReveal): LuckyTrack[] => [
  [cardTarget(slot), luckyFadeFrames(startMs, 0, 1, 0)],
  [cardTarget('winner'), luckyFadeFrames(startMs, 0)],
  [cardTarget('winner'), moveFrames(startMs, durationMs, luckyPose(from), luckyPose(to))],
  ...auraTracks(startMs, durationMs, endMs),
  ['.lucky-title', luckyRevealFrames(startMs + titleDelayMs)],
  ['.lucky-plate', luckyRevealFrames(startMs + PLATE_DELAY_MS)],
];

/** A card that has lost leaves. Its move continues the frames that came before it. */
export const leaving = (
  startMs: number,
  durationMs: number,
  from: Partial<Pose>,
  to: Partial<Pose>,
  opacity = 0,
) => ({
  move: moveFrames(startMs, durationMs, luckyPose(from), luckyPose(to), LUCKY_EASING.fade),
  fade: luckyFadeFrames(startMs, durationMs, 1, opacity),
});

export const cardTracks = (
  slot: number,
  way: LuckyTrack[1],
  exit: ReturnType<typeof leaving> | null,
): LuckyTrack[] => [
  [cardTarget(slot), [...way, ...(exit?.move ?? [])]],
  [cardTarget(slot), exit?.fade ?? []],
];

export const offsetBetween = (from: Point, to: Point): Point => ({ x: to.x - from.x, y: to.y - from.y });
