/*
 * Draws progress as two equal SVG circles, the second dashed so that only the finished share is
 * visible. UpdateMark chooses the fill and the middle icon from an update view. The ring is hidden
 * from screen readers, so whoever uses it has to give the state in words as well.
 */
import type { ReactNode } from 'react';
import type { CxIconName } from '#launcher/kit/icons/chrome-icons.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import type { ChromeUpdateView } from './notices/update-view.ts';
import styles from './update-ring.module.css';

/**
 * Side of the view box. The circles' centre at 12 is half of it, so the two must change together.
 */
const GRID = 24;
/**
 * In grid units, leaving room for half the stroke. At size 18 the stroke is 2.2 * 24 / 18 = 2.93
 * units and reaches 11.97 of the 12 available, so a smaller ring would spill over the box.
 */
const RADIUS = 10.5;
/** The same in every size, in pixels. */
const STROKE = 2.2;
/**
 * The circumference, about 65.97. At 25 percent the dash is 16.49 long, and the gap of a full
 * circumference keeps a second dash from showing.
 */
const LENGTH = 2 * Math.PI * RADIUS;

interface Props {
  percent: number;
  size?: number;
  failed?: boolean;
  /** Stands in its middle. */
  children?: ReactNode;
}

export const UpdateRing = ({ percent, size = GRID, failed, children }: Props) => (
  <span className={styles.ring} data-failed={failed || undefined} aria-hidden>
    <svg
      viewBox={`0 0 ${GRID} ${GRID}`}
      width={size}
      height={size}
      strokeWidth={(STROKE * GRID) / size}
      aria-hidden="true"
    >
      <circle cx={12} cy={12} r={RADIUS} />
      <circle cx={12} cy={12} r={RADIUS} strokeDasharray={`${(LENGTH * percent) / 100} ${LENGTH}`} />
    </svg>
    <span>{children}</span>
  </span>
);

/**
 * The satisfies clause makes a new kind without an entry here a type error. Null leaves the middle
 * empty during a download.
 */
const ICONS = { ready: 'restart', failed: 'alert', downloading: null } satisfies Record<
  ChromeUpdateView['kind'],
  CxIconName | null
>;

/** How far the update is, at a glance. */
export function UpdateMark({ update }: { update: ChromeUpdateView }) {
  const icon = ICONS[update.kind];
  return (
    <UpdateRing
      percent={update.kind === 'downloading' ? update.percent : 100}
      failed={update.kind === 'failed'}
    >
      {icon && <CxIcon name={icon} size={13} />}
    </UpdateRing>
  );
}
