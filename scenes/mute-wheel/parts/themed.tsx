/*
 * Supplies the framed parts that the themed designs share, from labels and captions to the result
 * plate, the viewer's chip and the timer. Text is fitted before it is drawn: a piece takes the
 * lettering from the context or brings its own, gets a size from `fitFont` or `fitSegment`, and
 * sets it inline. `Plate` fits its main line first, because the width left over decides how the
 * small caption wraps.
 */
import type { ComponentProps, ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { MUTE_WHEEL_DESIGN_SIZE } from '#shared/mute-wheel/style.ts';
import { formatClock, initialOf } from '#shared/text.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import { textEm } from '#shared/text-width.ts';
import { joinLines, shownLine } from '#shared/text-wrap.ts';
import type { LandingProps, TimerProps } from '../designs/design.ts';
import type { SegmentBox } from '../labels.ts';
import { fitFont, fitSegment, spinResult, spinTitle } from '../labels.ts';
import { useLettering } from '../look.ts';
import { Line, MicIcon, TimeBar } from './basics.tsx';
import styles from './themed.module.css';

// The pieces of the seven designs that wear a theme of the prize pickers.

interface FrameProps extends ComponentProps<'div'> {
  pips?: boolean;
  /** The ring of what is lit or has won. */
  hot?: boolean;
}

/**
 * `rest` is spread last, so a caller can override `data-hot`, while `className` is taken out and
 * merged.
 */
export const Frame = ({ pips, hot = false, className, ...rest }: FrameProps) => (
  <div className={cx(styles.frame, pips && styles.pips, className)} data-hot={hot} {...rest} />
);

/** Its size is `--medallion`. */
export const Medallion = ({ children }: { children: ReactNode }) => (
  <span className={styles.medallion}>{children}</span>
);

/**
 * With `on` false the microphone is struck through.
 */
export const MicMedallion = ({ on }: { on: boolean }) => (
  <Medallion>
    <MicIcon on={on} />
  </Medallion>
);

/**
 * `className` is left out of the props because the spread would replace the label's own class.
 */
export const Label = (line: Omit<ComponentProps<typeof Line>, 'className'>) => (
  <Line className={styles.label} {...line} />
);

interface WrappedLabelProps {
  children: string;
  /** The size of a short label. */
  basePx: number;
  /** The room in its box. */
  widthPx: number;
  popsIn?: boolean;
}

/** At each side, as in the style sheet. */
const PADDING_EM = 0.1;
/** Of the lines together, in em of the base size. */
const HEIGHT_EM = 1.6;

export function WrappedLabel({ children, basePx, widthPx, popsIn }: WrappedLabelProps) {
  // The padding is taken at the base size, the largest the label can get. A 28 px label in 98 px
  // has 98 - 2 * 0.1 * 28 = 92.4 px for its text and 1.6 * 28 = 44.8 px of height. At a line
  // height of 1.05 that holds one line at full size, and two from about 21.3 px down.
  const box = { basePx, widthPx: widthPx - 2 * PADDING_EM * basePx, heightPx: HEIGHT_EM * basePx };
  const { px, lines } = fitSegment(children, box, useLettering());
  return (
    <span
      dir="auto"
      className={cx(styles.label, styles.wraps, popsIn && styles.popIn)}
      style={{ fontSize: px }}
    >
      {joinLines(lines)}
    </span>
  );
}

/** Small capitals; its size is `--caption`. */
export const Caption = ({ children }: { children: string }) =>
  children && <Line className={styles.caption}>{children}</Line>;

/**
 * Replaces the context's lettering for captions: capitals this far apart run wider than the same
 * text in a label.
 */
const SMALL_CAPITALS = { capitals: true, spacing: 0.14 };

interface WrappedCaptionProps {
  children: string;
  className?: string;
  box: SegmentBox;
}

/**
 * The lines are joined with line breaks, which show only where the style sheet preserves them.
 */
export function WrappedCaption({ children, className, box }: WrappedCaptionProps) {
  const { px, lines } = fitSegment(children, box, SMALL_CAPITALS);
  return (
    <span dir="auto" className={cx(styles.caption, styles.lines, className)} style={{ fontSize: px }}>
      {lines.map(shownLine).join('\n')}
    </span>
  );
}

/** What a plate may take of the stage's width, and what its frame takes of that. */
const PLATE_ROOM = { share: 0.94, framePx: 110 };

/** The title, and after the landing the result. */
export function Plate({ spin, style, landed }: LandingProps) {
  const lettering = useLettering();
  // Without an index, `spinResult` describes the winner.
  const { big, small } = landed ? spinResult(spin, style) : { big: spinTitle(spin, style), small: '' };
  // A result shrinks beyond 12 narrow characters and a title beyond 16, both to 17 px at the
  // least.
  const px = fitFont(big, [34, landed ? 12 : 16], lettering);
  // The room left for the caption beside the main line. On a stage of, say, 500 px with a line of
  // 100 px it is 0.94 * 500 - 110 - 100 = 260 px.
  const widthPx =
    PLATE_ROOM.share * MUTE_WHEEL_DESIGN_SIZE[style.design].width -
    PLATE_ROOM.framePx -
    px * textEm(big, lettering);
  // The frame is drawn even for a blank text, and `data-empty` tells the style sheet so.
  return (
    <Frame
      className={cx(styles.plate, landed && styles.popIn)}
      style={{ fontSize: px }}
      data-empty={!big}
      data-result={landed ? withoutMarks(big) : undefined}
    >
      <Label>{big}</Label>
      {small && (
        <WrappedCaption box={{ basePx: Math.max(13, px / 2), widthPx, heightPx: 34 }}>{small}</WrappedCaption>
      )}
    </Frame>
  );
}

export function ViewerChip({ viewer }: { viewer: string | null }) {
  // An empty name hides the chip just as null does.
  if (!viewer) return null;
  // Dropped before `initialOf`, or the badge would be given the sign in front of the name.
  const name = viewer.replace(/^@/, '');
  return (
    <div className={styles.chip}>
      <span className={styles.badge}>{initialOf(name)}</span>
      <Line>{name}</Line>
    </div>
  );
}

/**
 * The presence of a countdown alone picks the side: one with 0 ms left still shows the clock, with
 * an empty bar, until the caller passes none.
 */
export const LuckyTimer = ({ style: { text }, countdown }: TimerProps) => (
  <Frame pips className={styles.timer} data-unmuted={!countdown}>
    <MicMedallion on={!countdown} />
    {countdown ? (
      <>
        <div className={styles.reading}>
          <Caption>{text.mutedLabel}</Caption>
          <Line className={styles.clock}>{formatClock(countdown.remainingMs)}</Line>
        </div>
        <TimeBar countdown={countdown} className={styles.bar} />
      </>
    ) : (
      <Label fit={[46, 9]}>{text.unmutedLabel}</Label>
    )}
  </Frame>
);
