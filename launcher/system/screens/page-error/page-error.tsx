/*
 * Replaces a failed page with an explanation, a retry button, technical details and tiles of help.
 * The kind of error decides between two modes: a page that waits for the service is checked in the
 * background, and a page with a fault of its own stays until the user acts. Both the button and a
 * successful check end in the same onRetry, which draws the page again. If it throws once more,
 * the boundary around it shows this view again.
 */
import { useId, useState } from 'react';
import { classifyError } from '#launcher/data/error-facts.ts';
import { isLiveOn, useLiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { Button } from '#launcher/kit/button.tsx';
import { CopyDetailsButton } from '#launcher/kit/copy-details.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { whenLabel } from '#launcher/kit/time-labels.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import { useServiceCheck } from '../../service-check.ts';
import { TechDetails } from '../card/tech-details.tsx';
import { detailsText, useTechRows } from '../card/tech-rows.ts';
import { reload } from '../reload.ts';
import { CrackedPageArt, CutCloudArt } from './art.tsx';
import styles from './page-error.module.css';
import { PageErrorTiles } from './page-error-tiles.tsx';

/**
 * Seconds between checks, the same after every failure.
 */
const PAGE_RETRY_S = 10;

interface Props {
  pageTitle: string;
  error: unknown;
  /** Draws the page again. */
  onRetry: () => void;
  /**
   * Without it the header has no back button, and backLabel has no effect.
   */
  onBack?: () => void;
  backLabel?: string;
}

/** Fills a page's place. One that only lacks the service comes back by itself. */
export function QuietPageError({ pageTitle, error, onRetry, onBack, backLabel }: Props) {
  const t = useT();
  // Ties the alert region to its heading, so assistive technology announces the region by that
  // title.
  const titleId = useId();
  // The heading takes tabIndex -1 so that code can focus it without adding it to the tab order.
  const titleRef = useFocusOnMount<HTMLHeadingElement>();
  // Read once here and passed down, so the hint and the tiles agree on whether a LIVE is on.
  const live = useLiveSnapshot();
  // Every class except "bug" counts as waiting. A new class of error would therefore get the
  // background checks and the connection texts unless this line is changed.
  const isWaiting = classifyError(error) !== 'bug';
  // Uses the same text as the button, so the hint names it correctly in each language.
  const retry = <b>{t('Try again')}</b>;
  return (
    <div className={styles.page}>
      <header className={styles.head}>
        {onBack && (
          <Button look="quiet" size="small" icon={<QsIcon name="left" />} onClick={onBack}>
            {backLabel ?? t('Back')}
          </Button>
        )}
        <h1 className="ellipsis">{pageTitle}</h1>
        <span>{isWaiting ? t('Waiting for a connection') : t('This page couldn’t open')}</span>
      </header>
      <section className={styles.panel} role="alert" aria-labelledby={titleId}>
        {isWaiting ? <CutCloudArt /> : <CrackedPageArt />}
        <h2 id={titleId} ref={titleRef} tabIndex={-1}>
          {isWaiting ? t('{page} needs a connection', { page: pageTitle }) : t('Something went wrong')}
        </h2>
        <p className={styles.lede}>
          {isWaiting
            ? t(
                'This page loads from Kelvori, and we can’t reach it right now. It opens by itself the moment the connection is back.',
              )
            : rich(
                t(
                  '{page} ran into a problem and couldn’t open. Everything else still works — try again, or pick another tab above.',
                ),
                { page: <b>{pageTitle}</b> },
              )}
        </p>
        <div className={styles.buttons}>
          <Button look="primary" icon={<QsIcon name="refresh" />} onClick={onRetry}>
            {t('Try again')}
          </Button>
          {!isWaiting && (
            <Button icon={<QsIcon name="reload" />} onClick={reload}>
              {t('Reload app')}
            </Button>
          )}
        </div>
        <p className={styles.hint}>
          {isWaiting
            ? rich(t('No need to reload: we keep checking, and {retry} checks right now.'), { retry })
            : rich(t('{retry} reopens this page. {reload} restarts the window.'), {
                retry,
                reload: <b>{t('Reload app')}</b>,
              })}
          {!isWaiting && isLiveOn(live) && ` ${t('Your LIVE keeps running either way.')}`}
        </p>
        <PageErrorDetails pageTitle={pageTitle} error={error} />
      </section>
      <PageErrorTiles live={live} isWaiting={isWaiting} />
      {isWaiting && <Recovery onRecovered={onRetry} />}
    </div>
  );
}

/**
 * A component without output, because a hook can't be called on a condition but a component can be
 * rendered on one. The checks belong to its lifetime, so a page with a fault of its own never
 * starts them.
 */
function Recovery({ onRecovered }: { onRecovered: () => void }) {
  // No tally is passed, and the failure count is ignored by the delay, so the wait doesn't grow as
  // it does on the offline screen.
  useServiceCheck({ onRecovered, delayAfter: () => PAGE_RETRY_S });
  return null;
}

function PageErrorDetails({ pageTitle, error }: Pick<Props, 'pageTitle' | 'error'>) {
  const t = useT();
  const locale = useLocale();
  // Set once, when the details are first mounted. A plain new Date() in the body would move the
  // time forward at every render.
  const [when] = useState(() => new Date());
  const rows = useTechRows(error, [
    { label: t('Page'), value: pageTitle },
    { label: t('When'), value: whenLabel(when, locale) },
  ]);
  return (
    <TechDetails
      rows={rows}
      note={t('Saved to your session log, so a bug report includes it.')}
      actions={<CopyDetailsButton text={detailsText(rows)} />}
    />
  );
}
