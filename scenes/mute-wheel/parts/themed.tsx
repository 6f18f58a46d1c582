import type { ComponentProps, ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { formatClock } from '#shared/text.ts';
import type { LandingProps, TimerProps } from '../designs/design.ts';
import { fitFont, initialOf, spinResult, spinTitle, withHyphens } from '../labels.ts';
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

interface LabelProps extends Omit<ComponentProps<typeof Line>, 'className'> {
  popsIn?: boolean;
  /** What doesn't fit even at half the size takes a second line. */
  wraps?: boolean;
}

export const Label = ({ popsIn, wraps, children, fit }: LabelProps) => (
  <Line className={cx(styles.label, popsIn && styles.popIn, wraps && styles.wraps)} fit={fit}>
    {wraps && fit ? withHyphens(children, ...fit) : children}
  </Line>
);

/** Small capitals; its size is `--caption`. */
export const Caption = ({ children, wraps }: { children: string; wraps?: boolean }) =>
  children && <Line className={cx(styles.caption, wraps && styles.wraps)}>{children}</Line>;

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
