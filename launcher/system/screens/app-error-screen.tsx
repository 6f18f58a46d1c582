import { useId, useState } from 'react';
import { api } from '../../data/api.ts';
import { Button } from '../../kit/button.tsx';
import { QsIcon } from '../../kit/icons/screen-icons.tsx';
import { Pill } from '../../kit/pill.tsx';
import { rich } from '../../kit/rich-text.tsx';
import { useLocale, useT } from '../../kit/text.ts';
import { useFocusOnMount } from '../../kit/use-focus-on-mount.ts';
import { platformLabel, useAppVersionInfo } from '../app-version.ts';
import { errorFacts, errorLine } from '../error-facts.ts';
import { isLiveOn, useLiveSnapshot } from '../live-snapshot.ts';
import { DISCORD_URL } from '../product-links.ts';
import { useElapsed } from '../running-clock.ts';
import { whenLabel } from '../time-labels.ts';
import styles from './app-error-screen.module.css';
import { SystemFrame } from './system-frame.tsx';
import type { TechRow } from './tech-details.tsx';
import { CopyDetailsButton, detailsText, TechDetails } from './tech-details.tsx';
import { useEnterKey } from './use-enter-key.ts';

/** The main process, the stream and the games go on; only the page begins afresh. */
const reload = (): void => location.reload();

interface Props {
  error: unknown;
  /** Draws the application again without a reload. */
  onRetry?: () => void;
  /** "crash": the page before this one was lost. */
  kind?: 'bug' | 'crash';
  at?: number;
}

/** Stands in for the whole application when it can't go on. */
export function QuietAppErrorScreen({ error, onRetry, kind = 'bug', at }: Props) {
  const t = useT();
  const titleId = useId();
  const titleRef = useFocusOnMount<HTMLHeadingElement>();
  const live = useLiveSnapshot();
  const elapsed = useElapsed(live.startedAt);
  const isLive = isLiveOn(live);
  const retry = kind === 'crash' ? undefined : onRetry;
  useEnterKey(reload);
  return (
    <SystemFrame chip={isLive && <Pill tone="live">{[t('LIVE'), elapsed].filter(Boolean).join(' ')}</Pill>}>
      <section className={styles.card} role="alert" aria-labelledby={titleId}>
        <div className={styles.top}>
          <span className={styles.glyph}>
            <QsIcon name="reload" />
          </span>
          <span className={styles.chip}>
            <QsIcon name="refresh" />
            {t('Usually fixed by a reload')}
          </span>
        </div>
        <h1 id={titleId} ref={titleRef} tabIndex={-1}>
          {kind === 'crash' ? t('The window stopped working') : t('Something went wrong')}
        </h1>
        <p className={styles.lede}>
          {kind === 'crash'
            ? t('Part of Kelvori crashed and had to close. Reloading opens it again in a few seconds.')
            : `${t('Kelvori hit a problem it couldn’t fix on its own.')} ${t('Reloading the window clears it almost every time and takes a few seconds.')}`}
        </p>
        {isLive && (
          <div className={styles.live}>
            <Pill tone="live">{t('LIVE')}</Pill>
            <p>
              <b>{t('Your stream is untouched')}</b>
              {t('Gifts keep firing. Reloading won’t interrupt them.')}
            </p>
          </div>
        )}
        <p className={styles.keep}>
          <QsIcon name="check" />
          {t('Your sounds, gift events and settings are saved')}
        </p>
        <div className={styles.actions}>
          <Button look="primary" icon={<QsIcon name="reload" />} onClick={reload}>
            {t('Reload app')}
            <span className={styles.enter} title="Enter">
              <QsIcon name="enter" />
            </span>
          </Button>
          {retry && (
            <Button icon={<QsIcon name="refresh" />} onClick={retry}>
              {t('Try again')}
            </Button>
          )}
        </div>
        {retry && (
          <p className={styles.hint}>
            {rich(t('{reload} restarts this window. {retry} redraws it without restarting.'), {
              reload: <b>{t('Reload app')}</b>,
              retry: <b>{t('Try again')}</b>,
            })}
          </p>
        )}
        <ErrorDetails error={error} at={at} />
        <button type="button" className={styles.help} onClick={() => void api.openUrl(DISCORD_URL)}>
          <QsIcon name="discord" />
          <span>
            <b>{t('Keeps happening?')}</b>
            {t('Copy the technical details above and paste them on Discord. A real person answers.')}
          </span>
          <QsIcon name="ext" />
        </button>
      </section>
    </SystemFrame>
  );
}

function ErrorDetails({ error, at }: Pick<Props, 'error' | 'at'>) {
  const t = useT();
  const locale = useLocale();
  const { label } = useAppVersionInfo();
  const [shownAt] = useState(() => new Date(at ?? Date.now()));
  const facts = errorFacts(error);
  const rows: TechRow[] = [
    { label: t('Error'), value: errorLine(facts), mono: true },
    ...(facts.requestId ? [{ label: t('Request'), value: facts.requestId, mono: true }] : []),
    { label: t('When'), value: whenLabel(shownAt, locale) },
    { label: t('App'), value: [label, platformLabel()].filter(Boolean).join(' · ') },
  ];
  return (
    <TechDetails
      rows={rows}
      note={t('Saved to your session log.')}
      actions={<CopyDetailsButton text={detailsText(rows)} />}
    />
  );
}
