import { useEffect, useState } from 'react';
import { api } from '#launcher/data/api.ts';
import { useLiveStatus } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { clockTime } from '#launcher/kit/time-labels.ts';
import type { ConnectionStatus } from '#shared/account/connection.ts';
import styles from './connection-strip.module.css';

interface NoticeProps {
  cause: 'net' | 'server';
  since?: Date;
  onRetry?: () => void;
  retrying?: boolean;
  /** The stream is connected or still tries to be. */
  resumes: boolean;
}

/** One line that says who can't be reached, and that nothing has to be done. */
function QsConnectionNotice({ cause, since, onRetry, retrying, resumes }: NoticeProps) {
  const t = useT();
  const locale = useLocale();
  const isOffline = cause === 'net';
  const tag = isOffline ? t('Connection lost') : t('Servers not responding');
  return (
    <section className={styles.notice} aria-label={tag}>
      <span className={styles.badge}>
        <QsIcon name={isOffline ? 'wifiOff' : 'server'} />
      </span>
      <div>
        <small>
          <strong>{tag}</strong>
          {since && <span>{t('Since {time}', { time: clockTime(since, locale) })}</span>}
        </small>
        <p className="ellipsis">
          <b>{isOffline ? t('You’re offline.') : t('It’s not you, it’s us.')}</b>{' '}
          {resumes &&
            (isOffline
              ? t('Gifts pick up again by themselves once you’re back.')
              : t('Gifts pick up again by themselves once we’re back.'))}
        </p>
      </div>
      {onRetry && (
        <Button
          size="small"
          icon={<QsIcon name="refresh" />}
          busy={retrying}
          disabled={retrying}
          onClick={onRetry}
        >
          {t('Try now')}
        </Button>
      )}
    </section>
  );
}

/** Under the top bar for as long as the service doesn't hear from this PC. */
export function ConnectionStrip() {
  const [status, setStatus] = useState<ConnectionStatus>({ state: 'ok' });
  const liveState = useLiveStatus().data?.state;
  const [isRetrying, setRetrying] = useState(false);
  useEffect(() => {
    let isShown = true;
    const end = api.onConnectionStatus(setStatus);
    api.getConnectionStatus().then(
      (answer) => isShown && setStatus(answer),
      () => {},
    );
    return () => {
      isShown = false;
      end();
    };
  }, []);

  async function retry(): Promise<void> {
    setRetrying(true);
    const answer = await api.retryConnection().catch(() => null);
    if (answer) setStatus(answer);
    setRetrying(false);
  }

  if (status.state === 'ok') return null;
  return (
    <QsConnectionNotice
      cause={status.cause}
      since={new Date(status.since)}
      onRetry={() => void retry()}
      retrying={isRetrying}
      resumes={liveState === 'connected' || liveState === 'reconnecting'}
    />
  );
}
