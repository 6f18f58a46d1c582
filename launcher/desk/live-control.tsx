import { useEffect, useState } from 'react';
import { Button } from '../kit/button.tsx';
import { cx } from '../kit/cx.ts';
import { useT } from '../kit/text.ts';
import styles from './desk.module.css';
import type { DeskModel } from './use-desk.ts';

function useElapsed(startedAt: number | null): string | null {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (startedAt === null) return;
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, [startedAt]);
  if (startedAt === null) return null;
  const seconds = Math.max(0, Math.floor((now - startedAt) / 1000));
  const two = (value: number) => String(value).padStart(2, '0');
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60];
  return hours ? `${hours}:${two(minutes)}:${two(seconds % 60)}` : `${minutes}:${two(seconds % 60)}`;
}

export function LiveControl({ desk }: { desk: DeskModel }) {
  const t = useT();
  const { state, isOn, game, identity, startError } = desk;
  const elapsed = useElapsed(state === 'disconnected' ? null : desk.stats.startedAt);
  const onAir = state === 'connected' || state === 'reconnecting';

  const title = onAir
    ? [t('LIVE'), elapsed].filter(Boolean).join(' ')
    : isOn
      ? t('Going live…')
      : startError
        ? t('You’re not live')
        : t('Ready to go live');
  const detail =
    state === 'reconnecting'
      ? t('Reconnecting to your stream…')
      : onAir
        ? t('Gifts reach your game')
        : isOn
          ? t('Loading your gift events')
          : (startError?.message ?? t('Start your LIVE on TikTok first'));

  return (
    <div className={cx(styles.live, onAir && styles.onAir)}>
      <p role="status" title={detail}>
        <strong>{title}</strong>
        <small className={cx(startError && !isOn && styles.problem)}>{detail}</small>
      </p>
      {isOn ? (
        <Button className={styles.end} onClick={desk.end}>
          {t('End LIVE')}
        </Button>
      ) : (
        <Button look="live" disabled={!game || !identity} onClick={desk.start}>
          {t('Go LIVE')}
        </Button>
      )}
    </div>
  );
}
