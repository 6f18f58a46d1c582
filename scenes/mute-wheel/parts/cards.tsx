/*
 * Builds two-sided cards and the table they lie on. `FlipCard` turns a placement into inline
 * styles on an outer element, while the memoised `Sides` within draws the theme's back and the
 * result face. Moving a card therefore renders only the wrapper again, as long as the props of its
 * sides stay the same. `CardTable` places the cards and the win rays in coordinates from one
 * shared centre.
 */
import type { ReactNode } from 'react';
import { memo } from 'react';
import { cx } from '#shared/cx.ts';
import { LUCKY_GLYPH_PATHS } from '../../lucky/glyphs.ts';
import { getLuckyTheme } from '../../lucky/themes.ts';
import type { LandingProps, SpinProps } from '../designs/design.ts';
import { spinResult } from '../labels.ts';
import type { StyleWithVars } from '../look.ts';
import { Rays } from './basics.tsx';
import styles from './cards.module.css';
import {
  Frame,
  Medallion,
  MicMedallion,
  Plate,
  ViewerChip,
  WrappedCaption,
  WrappedLabel,
} from './themed.tsx';

/**
 * `Sides` compares it by reference, so pass a constant object; a fresh one on each render would
 * fit the labels again each time.
 */
export interface CardSize {
  width: number;
  height: number;
  /** The font size of the face's label. */
  text: number;
}

/** Measured from the centre of the card area. */
export interface Placement {
  x: number;
  y: number;
  /**
   * In degrees, clockwise.
   */
  turn?: number;
  scale?: number;
  opacity?: number;
  /**
   * Becomes the z-index.
   */
  level?: number;
  /** How long the card waits before it dims. */
  dimDelayMs?: number;
}

/** Of two small lines, or a larger one. */
const TAG_BOX = { basePx: 11, heightPx: 20 };

interface SidesProps extends SpinProps {
  /**
   * May run past the last segment, as `spinResult` wraps it around.
   */
  segment: number;
  flipped: boolean;
  /** The side that shows wears the hot ring. */
  hot?: boolean;
}

/**
 * Both sides are rendered all the time, and `data-flipped` tells the style sheet which one shows.
 * The hot ring follows the flip, so the hidden side never wears it.
 */
const Sides = memo(({ spin, style, segment, flipped, hot, size }: SidesProps & { size: CardSize }) => {
  const { big, small } = spinResult(spin, style, segment);
  return (
    <div className={styles.sides} data-flipped={flipped}>
      <Frame className={styles.back} hot={hot && !flipped}>
        <Medallion>
          <svg viewBox="0 0 100 100" aria-hidden="true">
            <path d={LUCKY_GLYPH_PATHS[getLuckyTheme(style.theme).emblem.glyph]} />
          </svg>
        </Medallion>
      </Frame>
      <Frame pips className={styles.face} hot={hot && flipped}>
        <MicMedallion on={spin.action === 'demute'} />
        <WrappedLabel basePx={size.text} widthPx={size.width - 18}>
          {big}
        </WrappedLabel>
        {small && (
          <WrappedCaption className={styles.tag} box={{ ...TAG_BOX, widthPx: size.width - 40 }}>
            {small}
          </WrappedCaption>
        )}
      </Frame>
    </div>
  );
});

export function FlipCard({ size, at, ...sides }: SidesProps & { size: CardSize; at: Placement }) {
  // With these defaults a placement may give just `x` and `y`.
  const { x, y, turn = 0, scale = 1, opacity = 1, level = 1, dimDelayMs = 0 } = at;
  // Transforms apply from right to left: the card is scaled and turned in place, then moved, so
  // `turn` and `scale` don't change where `x` and `y` lead.
  const placed: StyleWithVars = {
    '--width': `${size.width}px`,
    '--height': `${size.height}px`,
    '--dim-delay': `${dimDelayMs}ms`,
    transform: `translate(${x}px, ${y}px) rotate(${turn}deg) scale(${scale})`,
    opacity,
    zIndex: level,
  };
  return (
    <div className={styles.card} style={placed} data-mover>
      <Sides {...sides} size={size} />
    </div>
  );
}

interface TableProps extends LandingProps {
  /**
   * Also the name of the table's class in the style sheet.
   */
  kind: 'pick' | 'tiles' | 'fan';
  /** Where the winning card comes to rest. */
  winnerAt: { x: number; y: number };
  children: ReactNode;
}

/** The card area with its win rays, above the plate and the viewer. */
export const CardTable = ({ kind, winnerAt, children, ...landing }: TableProps) => (
  <div className={cx(styles.table, styles[kind])}>
    <div className={styles.centre}>
      <div style={{ transform: `translate(${winnerAt.x}px, ${winnerAt.y}px)` }}>
        <Rays on={landing.landed} className={styles.rays} />
      </div>
      {children}
    </div>
    <div className={styles.foot}>
      <Plate {...landing} />
      <ViewerChip viewer={landing.spin.viewer} />
    </div>
  </div>
);

/** Hovers over the lit card of a fan. */
export const Gem = ({ x, y, gone }: { x: number; y: number; gone: boolean }) => (
  <div
    className={styles.gem}
    style={{ transform: `translate(${x}px, ${y}px) rotate(45deg)`, opacity: gone ? 0 : 1 }}
  />
);
