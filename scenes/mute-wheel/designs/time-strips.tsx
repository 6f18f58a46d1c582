/*
 * Draws a spin as a strip of segment cells that slides past a fixed marker, as tiles along X or as
 * rows along Y. Both spinners hand `Strip` their own cell, axis and pitch; it builds the track,
 * moves it by `progress` and tells the cells their outcome after the landing.
 */
import { cx } from '#shared/cx.ts';
import { labelAt } from '../labels.ts';
import type { CellProps } from '../parts/strip.tsx';
import { Strip } from '../parts/strip.tsx';
import { Frame, Label, LuckyTimer, MicMedallion, Plate, ViewerChip, WrappedLabel } from '../parts/themed.tsx';
import type { DesignDef, SpinnerProps } from './design.ts';
import { WIN_AT } from './draws.ts';
import styles from './time-strips.module.css';

/**
 * `outcome` is undefined until the landing, so no tile wears the hot ring while the strip moves.
 */
const Tile = ({ style, spin, segment, outcome }: CellProps) => (
  <Frame pips hot={outcome === 'won'} className={cx(styles.cell, styles.tile)} data-outcome={outcome}>
    <MicMedallion on={spin.action === 'demute'} />
    <WrappedLabel basePx={28} widthPx={98}>
      {labelAt(spin, style, segment)}
    </WrappedLabel>
  </Frame>
);

const TimeReelSpinner = (props: SpinnerProps) => (
  <div className={cx(styles.design, styles.reel)}>
    <ViewerChip viewer={props.spin.viewer} />
    <div className={styles.rails}>
      <div className={styles.window}>
        <Strip {...props} Cell={Tile} axis="X" pitch={130} className={styles.strip} />
      </div>
      <div className={styles.markers} />
    </div>
    <Plate {...props} />
  </div>
);

/**
 * A single line that shrinks from 28 px to 14 px at the least, where a tile wraps its label.
 */
const Row = ({ style, spin, segment, outcome }: CellProps) => (
  <Frame className={cx(styles.cell, styles.row)} data-outcome={outcome}>
    <MicMedallion on={spin.action === 'demute'} />
    <Label fit={[28, 14]}>{labelAt(spin, style, segment)}</Label>
  </Frame>
);

const TimeStackSpinner = (props: SpinnerProps) => (
  <div className={cx(styles.design, styles.stack)}>
    <Plate {...props} />
    <div className={styles.rails}>
      <div className={styles.window}>
        <Strip {...props} Cell={Row} axis="Y" pitch={68} className={styles.strip} />
      </div>
      <div className={styles.selector} />
    </div>
    <ViewerChip viewer={props.spin.viewer} />
  </div>
);

/**
 * The strip travels `WIN_AT` pitches in all, so this many ticks gives one for each cell that
 * passes.
 */
export const timeReel: DesignDef = { Spinner: TimeReelSpinner, Timer: LuckyTimer, ticks: () => WIN_AT };
export const timeStack: DesignDef = { ...timeReel, Spinner: TimeStackSpinner };
