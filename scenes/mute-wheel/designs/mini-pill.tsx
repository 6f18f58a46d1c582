/*
 * Shows spin and timer in one and the same pill: a ring with a microphone, a label over a one-line
 * ticker, and the viewer's name. During a spin the ticker is a vertical strip of segment labels;
 * in the timer it is the clock or the unmuted text. Both views only choose what Pill is given, so
 * its layout is shared.
 */
import type { ReactNode } from 'react';
import { formatClock } from '#shared/text.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import { LETTER_EM, textEm } from '#shared/text-width.ts';
import { labelAt, share, spinResult, spinTitle } from '../labels.ts';
import type { StyleWithVars } from '../look.ts';
import { useLettering } from '../look.ts';
import { Line, MicIcon } from '../parts/basics.tsx';
import type { CellProps } from '../parts/strip.tsx';
import { Strip } from '../parts/strip.tsx';
import type { DesignDef, SpinnerProps, TimerProps } from './design.ts';
import { WIN_AT } from './draws.ts';
import styles from './mini-pill.module.css';

/**
 * The strip's pitch, a little more than the 36 px of a row's text, so that neighbouring labels
 * keep apart.
 */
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
  // A CSS angle: a share of 0.25 becomes 0.25turn, and the default of 1 colours the whole ring.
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

const ROW_PX = 36;
/** The room beside the ring, and what of it a viewer's name takes at most. */
const ROOM_PX = 300;
const VIEWER = { fontPx: 15, widthPx: 130 };

function Row({ children, viewer }: { children: string; viewer?: string | null }) {
  const nameEm = textEm(viewer ?? '', useLettering());
  // The longer the name, the less is left for the row, down to 170: a name of 6 em takes 90 and
  // leaves 210, one of 10 em would take 150 but is held at 130. The fit below turns this width
  // into the number of letters that go in at full size.
  const room = ROOM_PX - Math.min(VIEWER.widthPx, VIEWER.fontPx * nameEm);
  return (
    <Line className={styles.row} fit={[ROW_PX, room / (ROW_PX * LETTER_EM), 0.34]}>
      {children}
    </Line>
  );
}

/**
 * The viewer is passed on only to be measured; Pill draws the name itself. The timer has no name
 * beside it, so its Row goes without.
 */
const Cell = ({ style, spin, segment }: CellProps) => (
  <div className={styles.cell}>
    <Row viewer={spin.viewer}>{labelAt(spin, style, segment)}</Row>
  </div>
);

function MiniPillSpinner(props: SpinnerProps) {
  const { style, spin, landed } = props;
  const { kind, big } = spinResult(spin, style);
  const { mutedLabel, demuteTitle, nothingLabel } = style.text;
  // The label over the strip shows the spin's title until landing and this verdict afterwards. The
  // result attribute also waits for landing.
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

/**
 * Without a countdown the tone is "unmuted", for which Pill leaves out the label, so passing
 * mutedLabel in both cases does no harm.
 */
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
