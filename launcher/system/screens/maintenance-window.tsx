import type { CSSProperties } from 'react';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { clockTime } from '#launcher/kit/time-labels.ts';
import styles from './maintenance-window.module.css';

interface Props {
  startedAt: Date;
  until: Date;
  now: Date;
}

/** Percent of the announced time. Neither end is ever reached: it may take longer. */
export function elapsedShare({ startedAt, until, now }: Props): number {
  const span = until.getTime() - startedAt.getTime();
  if (span <= 0) return 0;
  return Math.min(98, Math.max(2, ((now.getTime() - startedAt.getTime()) / span) * 100));
}

export const minutesLeft = (until: Date, now: Date): number =>
  Math.max(1, Math.round((until.getTime() - now.getTime()) / 60_000));

/** From when to when, and where we are. */
export function MaintenanceWindow(props: Props) {
  const { startedAt, until, now } = props;
  const t = useT();
  const locale = useLocale();
  return (
    <div className={styles.window} style={{ '--share': `${elapsedShare(props)}%` } as CSSProperties}>
      <p>
        <span>
          <b>{t('Back around {time}', { time: clockTime(until, locale) })}</b> {t('your time')}
        </span>
        <span>{t('About {n} min left', { n: minutesLeft(until, now) })}</span>
      </p>
      <div className={styles.track} aria-hidden>
        <i />
      </div>
      <p className={styles.marks}>
        <span>{rich(t('Started {time}'), { time: <b>{clockTime(startedAt, locale)}</b> })}</span>
        <span>{t('Now')}</span>
      </p>
    </div>
  );
}
