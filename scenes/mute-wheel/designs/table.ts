/*
 * Pairs the name of each mute wheel design with the definition that draws it, so one lookup gives
 * a caller its spinner, timer and ticks.
 */
import type { MuteWheelDesign } from '#shared/mute-wheel/style.ts';
import { cardFan } from './card-fan.tsx';
import { cardPick } from './card-pick.tsx';
import { classicWheel } from './classic-wheel.tsx';
import type { DesignDef } from './design.ts';
import { miniPill } from './mini-pill.tsx';
import { mysteryTiles } from './mystery-tiles.tsx';
import { orbit } from './orbit.tsx';
import { primeTime } from './prime-time.tsx';
import { stickerBomb } from './sticker-bomb.tsx';
import { timeReel, timeStack } from './time-strips.tsx';

/**
 * Keyed by `MuteWheelDesign`, so a design without an entry here is a type error.
 */
export const MUTE_WHEEL_DESIGN_DEFS: Record<MuteWheelDesign, DesignDef> = {
  'classic-wheel': classicWheel,
  'time-reel': timeReel,
  'time-stack': timeStack,
  orbit,
  'card-pick': cardPick,
  'mystery-tiles': mysteryTiles,
  'card-fan': cardFan,
  'prime-time': primeTime,
  'sticker-bomb': stickerBomb,
  'mini-pill': miniPill,
};
