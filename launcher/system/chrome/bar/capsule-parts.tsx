import type { ReactNode, Ref } from 'react';
import { platformLabel } from '../../../data/live.ts';
import { Button } from '../../../kit/button.tsx';
import { cx } from '../../../kit/cx.ts';
import { QgIcon } from '../../../kit/icons/game-icons.tsx';
import { QlIcon } from '../../../kit/icons/launcher-icons.tsx';
import { Spinner } from '../../../kit/spinner.tsx';
import { useT } from '../../../kit/text.ts';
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

interface LiveFiguresProps {
  time: string | null;
  tooltip?: string;
  children?: ReactNode;
}

/** Only the word is announced, not every second of the timer. */
export function LiveFigures({ time, tooltip, children }: LiveFiguresProps) {
  const t = useT();
  return (
    <>
      <span className={styles.badge} title={tooltip}>
        <i className={styles.pulse} />
        <b role="status">{t('LIVE')}</b>
        {time && (
          <span className={styles.compactTime} aria-hidden>
            {time}
          </span>
        )}
      </span>
      {time && (
        <span className={styles.time} aria-hidden>
          {time}
        </span>
      )}
      {children}
    </>
  );
}

export const GiftValue = ({ text, tooltip }: { text: string; tooltip?: string }) => (
  <span className={styles.value} title={tooltip}>
    <QlIcon name="diamond" size={16} />
    {text}
  </span>
);

interface EndLiveButtonProps {
  platform: string;
  isEnding: boolean;
  onEndLive: () => void;
}

export function EndLiveButton({ platform, isEnding, onEndLive }: EndLiveButtonProps) {
  const t = useT();
  if (isEnding) {
    return (
      <Button className={styles.end} busy disabled>
        {t('Stopping...')}
      </Button>
    );
  }
  return (
    <Button
      className={styles.end}
      icon={<QgIcon name="stop" />}
      aria-label={t('End LIVE')}
      title={t('Stops gifts reaching your game. Your {platform} LIVE keeps going.', {
        platform: platformLabel(platform),
      })}
      onClick={onEndLive}
    >
      <span className={styles.long}>{t('End LIVE')}</span>
      <span className={styles.short}>{t('End')}</span>
    </Button>
  );
}
