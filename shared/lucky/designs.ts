/*
 * Lists the designs of each kind of play, with their limits, and checks untrusted values against
 * those lists. The types are derived from the arrays, so a design added to an array widens its
 * type and passes the guards as well.
 */
import type { LuckyKind } from './live-config.ts';
import { LUCKY_KINDS } from './live-config.ts';

export const LUCKY_WHEEL_DESIGNS = ['classic', 'reel', 'carousel', 'orbit'] as const;
export const LUCKY_CARD_DESIGNS = ['spotlight', 'topcard', 'fan', 'tiles'] as const;

export type LuckyWheelDesign = (typeof LUCKY_WHEEL_DESIGNS)[number];
export type LuckyCardDesign = (typeof LUCKY_CARD_DESIGNS)[number];
export type LuckyDesign = LuckyWheelDesign | LuckyCardDesign;

export const LUCKY_DESIGNS: Record<LuckyKind, readonly LuckyDesign[]> = {
  wheel: LUCKY_WHEEL_DESIGNS,
  cards: LUCKY_CARD_DESIGNS,
};

export const LUCKY_DEFAULT_DESIGN = { wheel: 'classic', cards: 'spotlight' } as const;

/**
 * Limits on entries, not on dealt cards: 24 entries may stand behind a fan that deals 7.
 */
export const LUCKY_MAX_ENTRIES = { wheel: 20, cards: 24 } as const;
export const LUCKY_ORBIT_MAX_ENTRIES = 12;

/** How many cards a design deals. */
export const LUCKY_DECK_MAX_CARDS = { spotlight: 9, topcard: 1, fan: 7, tiles: 12 } as const;

export const isLuckyKind = (value: unknown): value is LuckyKind => LUCKY_KINDS.some((kind) => kind === value);

/**
 * An unknown kind gives false before the lookup, so `LUCKY_DESIGNS` is indexed with a known key.
 */
export const isLuckyDesignFor = (kind: unknown, value: unknown): value is LuckyDesign =>
  isLuckyKind(kind) && LUCKY_DESIGNS[kind].some((design) => design === value);

export const isLuckyCardDesign = (design: unknown): design is LuckyCardDesign =>
  isLuckyDesignFor('cards', design);

/**
 * A design of the other kind counts as invalid too: `fan` for a wheel becomes `classic`.
 */
export const luckyDesignOrDefault = (kind: LuckyKind, value: unknown): LuckyDesign =>
  isLuckyDesignFor(kind, value) ? value : LUCKY_DEFAULT_DESIGN[kind];

/** The orbit has room for twelve chips; more entries play as the classic wheel. */
export const luckyDesignForCount = (design: LuckyDesign, count: number): LuckyDesign =>
  design === 'orbit' && count > LUCKY_ORBIT_MAX_ENTRIES ? 'classic' : design;

/**
 * Must use the same orbit limit as `luckyDesignForCount`, or an orbit could be filled with entries
 * that turn it into a classic wheel.
 */
export const luckyMaxEntriesFor = (kind: LuckyKind, design: LuckyDesign): number =>
  kind === 'wheel' && design === 'orbit' ? LUCKY_ORBIT_MAX_ENTRIES : LUCKY_MAX_ENTRIES[kind];
