import type { ReactNode } from 'react';
import { useAppVersionInfo } from '#launcher/data/app-version.ts';
import { cx } from '#shared/cx.ts';
import { QsBrand } from './brand.tsx';
import { PosterWall } from './poster-wall.tsx';
import styles from './system-frame.module.css';

interface Props {
  /** Stands at the end of the bar. */
  chip?: ReactNode;
  /** "mono": grey, for a PC that is cut off. */
  wall?: 'warm' | 'mono' | 'none';
  hideVersion?: boolean;
  className?: string;
  children: ReactNode;
}

/** Takes the whole window, in place of the application. */
export function SystemFrame({ chip, wall = 'warm', hideVersion, className, children }: Props) {
  const { label } = useAppVersionInfo();
  return (
    <div className={cx(styles.frame, className)}>
      {wall !== 'none' && <PosterWall tone={wall} />}
      <div className={cx(styles.scrim, wall === 'mono' && styles.cool)} />
      <header className={styles.bar}>
        <QsBrand version={hideVersion ? null : label} />
        {chip && <div>{chip}</div>}
      </header>
      <main className={styles.stage}>{children}</main>
    </div>
  );
}
