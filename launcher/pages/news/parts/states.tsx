/*
 * Provides what stands in for content in a lane: a message with an icon, or skeleton lines while
 * entries load. The skeleton widths are used as React keys, so one call must not repeat a width.
 */
import type { ReactNode } from 'react';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import type { NIconName } from './icons.ts';
import { NIcon } from './icons.ts';
import styles from './states.module.css';

export interface LaneMessage {
  /**
   * Also sets the role: "alert" makes screen readers announce the message, so it belongs to
   * failures only.
   */
  icon: NIconName;
  title: string;
  text: string;
}

/** Stands in place of a lane's content. A failure is announced. */
export const LaneState = ({ icon, title, text, children }: LaneMessage & { children?: ReactNode }) => (
  <div className={styles.state} role={icon === 'alert' ? 'alert' : undefined}>
    <EmptyState icon={<NIcon name={icon} />} title={title} action={children}>
      {text}
    </EmptyState>
  </div>
);

/** Placeholders for entry lines of these widths. */
export const SkeletonEntries = ({ widths }: { widths: readonly string[] }) => (
  <div className={styles.entries}>
    {widths.map((width) => (
      <div key={width}>
        <Skeleton width={68} height={20} />
        <Skeleton width={width} height={16} />
      </div>
    ))}
  </div>
);
