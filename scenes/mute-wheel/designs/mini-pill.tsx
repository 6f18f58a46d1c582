import type { ReactNode } from 'react';
import { formatClock } from '#shared/text.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import { labelAt, share, spinResult, spinTitle } from '../labels.ts';
import type { StyleWithVars } from '../look.ts';
import { Line, MicIcon } from '../parts/basics.tsx';
import type { CellProps } from '../parts/strip.tsx';
import { Strip } from '../parts/strip.tsx';
import type { DesignDef, SpinnerProps, TimerProps } from './design.ts';
import { WIN_AT } from './draws.ts';
import styles from './mini-pill.module.css';

const PILL_ROW = 40;

interface PillProps {
  tone: 'mute' | 'demute' | 'unmuted';
  /** The share of the ring that is coloured. */
  filled?: number;
  label: string;
  viewer?: string | null;
  result?: string;
  children: ReactNode;
}

function Pill({ tone, filled = 1, label, viewer, result, children }: PillProps) {
  const ring: StyleWithVars = { '--filled': `${filled}turn` };
  return (
    <div className={styles.pill} data-tone={tone} data-result={result && withoutMarks(result)}>
      <div className={styles.ring} style={ring}>
        <MicIcon on={tone === 'unmuted'} />
      </div>
      <div className={styles.middle}>
        {tone !== 'unmuted' && <Line className={styles.label}>{label}</Line>}
        <div className={styles.ticker}>{children}</div>
      </div>
      {viewer && <Line className={styles.viewer}>{viewer}</Line>}
    </div>
  );
}

const Row = ({ children, fits = 10 }: { children: string; fits?: number }) => (
  <Line className={styles.row} fit={[36, fits, 0.34]}>
    {children}
  </Line>
);

const Cell = ({ style, spin, segment }: CellProps) => (
  <div className={styles.cell}>
    <Row fits={spin.viewer ? 8 : 10}>{labelAt(spin, style, segment)}</Row>
  </div>
);

function MiniPillSpinner(props: SpinnerProps) {
  const { style, spin, landed } = props;
  const { kind, big } = spinResult(spin, style);
  const { mutedLabel, demuteTitle, nothingLabel } = style.text;
  const verdict = { mute: mutedLabel, demute: demuteTitle, safe: nothingLabel }[kind];
  return (
    <Pill
      tone={spin.action}
      label={landed ? verdict : spinTitle(spin, style)}
      viewer={spin.viewer}
      result={landed ? big : undefined}
    >
      <Strip {...props} Cell={Cell} axis="Y" pitch={PILL_ROW} />
    </Pill>
  );
}

const MiniPillTimer = ({ style: { text }, countdown }: TimerProps) => (
  <Pill
    tone={countdown ? 'mute' : 'unmuted'}
    filled={countdown ? share(countdown) : 1}
    label={text.mutedLabel}
  >
    <Row>{countdown ? formatClock(countdown.remainingMs) : text.unmutedLabel}</Row>
  </Pill>
);

export const miniPill: DesignDef = { Spinner: MiniPillSpinner, Timer: MiniPillTimer, ticks: () => WIN_AT };
