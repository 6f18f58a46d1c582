import type { Ref } from 'react';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { CapsuleKind } from './capsule-kind.ts';
import { isErrorKind } from './capsule-kind.ts';
import styles from './live-capsule.module.css';

interface LinesProps {
  kind: CapsuleKind;
  t1: string;
  t2: string;
  ref?: Ref<HTMLElement>;
}

export const Lines = ({ kind, t1, t2, ref }: LinesProps) => (
  <p className={styles.lines}>
    <strong>{t1}</strong>
    <small
      ref={ref}
      className={cx(kind === 'err-generic' && styles.cut)}
      title={kind === 'err-generic' ? t2 : undefined}
    >
      {t2}
    </small>
  </p>
);

export function Orb({ kind }: { kind: CapsuleKind }) {
  if (isErrorKind(kind)) {
    return (
      <span className={cx(styles.orb, styles.bad)}>
        <QlIcon name="alert" />
      </span>
    );
  }
  const look = kind === 'connecting' ? styles.dot : styles.ring;
  return (
    <span className={cx(styles.orb, kind.endsWith('connecting') && styles.amber)}>
      {kind === 'reconnecting' ? <Spinner /> : <i className={look} />}
    </span>
  );
}

/** Only the word is announced, not every second of the time, which takes the word's place in a narrow bar. */
export function LiveBadge({ time, tooltip }: { time: string | null; tooltip?: string }) {
  const t = useT();
  return (
    <span className={styles.badge} title={tooltip}>
      <i className={styles.pulse} />
      <b>{t('LIVE')}</b>
      {time && (
        <span className={styles.compactTime} aria-hidden>
          {time}
        </span>
      )}
    </span>
  );
}

export const LiveTime = ({ time }: { time: string }) => (
  <span className={styles.time} aria-hidden>
    {time}
  </span>
);

export const GiftValue = ({ text, tooltip }: { text: string; tooltip?: string }) => (
  <span className={styles.value} title={tooltip}>
    <QlIcon name="diamond" size={16} />
    {text}
  </span>
);
