import type { CxIconName } from '../../kit/icons/chrome-icons.tsx';
import { CxIcon } from '../../kit/icons/chrome-icons.tsx';
import type { ChromeUpdateView } from './notices/update-view.ts';
import styles from './update-ring.module.css';

const RADIUS = 10;
const LENGTH = 2 * Math.PI * RADIUS;
const LOOKS = {
  ready: { icon: 'restart', percent: 100 },
  failed: { icon: 'alert', percent: 100 },
} satisfies Record<string, { icon: CxIconName; percent: number }>;

/** How far the update is, at a glance. */
export function UpdateRing({ update }: { update: ChromeUpdateView }) {
  const look = update.kind === 'downloading' ? null : LOOKS[update.kind];
  const percent = update.kind === 'downloading' ? update.percent : 100;
  return (
    <span className={styles.ring} data-kind={update.kind} aria-hidden>
      <svg viewBox="0 0 24 24" width={24} height={24} aria-hidden="true">
        <circle cx={12} cy={12} r={RADIUS} />
        <circle cx={12} cy={12} r={RADIUS} strokeDasharray={`${(LENGTH * percent) / 100} ${LENGTH}`} />
      </svg>
      {look && <CxIcon name={look.icon} size={13} />}
    </span>
  );
}
