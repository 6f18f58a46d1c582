import type { ComponentProps, ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import { formatClock } from '#shared/text.ts';
import { breakable, longestWordEm, wrapInto } from '#shared/text-width.ts';
import { getLuckyTheme } from '../../lucky/themes.ts';
import type { LandingProps, TimerProps } from '../designs/design.ts';
import type { TextFit } from '../labels.ts';
import { fitFont, initialOf, spinResult, spinTitle } from '../labels.ts';
import { Line, MicIcon, TimeBar } from './basics.tsx';
import styles from './themed.module.css';

// The pieces of the seven designs that wear a theme of the prize pickers.

interface FrameProps extends ComponentProps<'div'> {
  pips?: boolean;
  /** The ring of what is lit or has won. */
  hot?: boolean;
}

export const Frame = ({ pips, hot = false, className, ...rest }: FrameProps) => (
  <div className={cx(styles.frame, pips && styles.pips, className)} data-hot={hot} {...rest} />
);

/** Its size is `--medallion`. */
export const Medallion = ({ children }: { children: ReactNode }) => (
  <span className={styles.medallion}>{children}</span>
);

export const MicMedallion = ({ on }: { on: boolean }) => (
  <Medallion>
    <MicIcon on={on} />
  </Medallion>
);

export const Label = (line: Omit<ComponentProps<typeof Line>, 'className'>) => (
  <Line className={styles.label} {...line} />
);

interface WrappedLabelProps {
  children: string;
  fit: TextFit;
  /** The room in its box. */
  widthPx: number;
  theme: MuteWheelStyle['theme'];
  popsIn?: boolean;
}

/** At each side, as in the style sheet. */
const PADDING_EM = 0.1;

/** What doesn't fit even at half the size takes a second line. It shrinks somewhat further before words are broken. */
export function WrappedLabel({ children, fit, widthPx, theme, popsIn }: WrappedLabelProps) {
  const font = getLuckyTheme(theme).font.display;
  const fitted = fitFont(children, ...fit);
  const wholeWords = widthPx / (longestWordEm(children, font) + 2 * PADDING_EM);
  const lineEm = (px: number) => widthPx / px - 2 * PADDING_EM;
  const smallest = 0.75 * fitted;
  let fontSize = wholeWords < smallest ? fitted : Math.min(fitted, wholeWords);
  while (fontSize > smallest && !wrapInto(children, lineEm(fontSize), 2, font)) fontSize -= 1;
  return (
    <span dir="auto" className={cx(styles.label, styles.wraps, popsIn && styles.popIn)} style={{ fontSize }}>
      {breakable(children, lineEm(fontSize), 2, font)}
    </span>
  );
}

interface CaptionProps {
  children: string;
  /** Of the narrow box in which it takes up to three lines. */
  lineEm?: number;
}

/** Small capitals; its size is `--caption`. */
export const Caption = ({ children, lineEm }: CaptionProps) =>
  children && (
    <Line className={cx(styles.caption, lineEm !== undefined && styles.wraps)}>
      {lineEm === undefined ? children : breakable(children, lineEm, 3)}
    </Line>
  );

/** The title, and after the landing the result. */
export function Plate({ spin, style, landed }: LandingProps) {
  const { big, small } = landed ? spinResult(spin, style) : { big: spinTitle(spin, style), small: '' };
  return (
    <Frame
      className={cx(styles.plate, landed && styles.popIn)}
      style={{ fontSize: fitFont(big, 34, landed ? 12 : 16) }}
      data-empty={!big}
      data-result={landed ? big : undefined}
    >
      <Label>{big}</Label>
      <Caption>{small}</Caption>
    </Frame>
  );
}

export function ViewerChip({ viewer }: { viewer: string | null }) {
  if (!viewer) return null;
  const name = viewer.replace(/^@/, '');
  return (
    <div className={styles.chip}>
      <span className={styles.badge}>{initialOf(name)}</span>
      <Line>{name}</Line>
    </div>
  );
}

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
