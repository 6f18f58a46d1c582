/*
 * Sums up the state of the news feed in one line: a coloured dot, a title, and where it applies a
 * detail and an action. `statusOf` reduces two loading states and the unseen count to a single
 * status, and the component only draws it. A null status stands for "still loading" and shows a
 * skeleton instead.
 */
import { Button } from '#launcher/kit/button.tsx';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { Feed } from '../feed/use-feed.ts';
import type { Tone } from '../parts/text.tsx';
import { Dot } from '../parts/text.tsx';
import styles from './shell.module.css';

interface Props {
  feed: Pick<Feed, 'postsState' | 'releasesState' | 'everything' | 'retry'>;
  unseen: number;
  onMarkAllRead: () => void;
}

interface Status {
  tone: Tone;
  title: string;
  detail?: string;
  action?: { label: string; onClick: () => void };
}

/**
 * The order of the tests is the order of importance. Offline wins over an error, and either one
 * wins over the unseen count, even if the other source has loaded well.
 */
function statusOf({ feed, unseen, onMarkAllRead }: Props, t: Translate): Status | null {
  const states = [feed.postsState, feed.releasesState];
  const retry = { label: t('Try again'), onClick: feed.retry };
  // Only when both sources are loading is there nothing to say. If one has finished, the tests
  // below already give a status.
  if (states.every((state) => state === 'loading')) return null;
  if (states.includes('offline'))
    return {
      tone: 'off',
      title: t("You're offline"),
      detail: t("news loads when you're back"),
      action: retry,
    };
  if (states.includes('error'))
    return { tone: 'warn', title: t("Couldn't load news and updates"), action: retry };
  // An empty feed counts as empty only once nothing is loading, since the other source may still
  // bring items. Until then, zero unseen items give the "nothing new" detail rather than "nothing
  // posted yet".
  const isEmpty = !feed.everything.length && !states.includes('loading');
  if (isEmpty || !unseen) {
    const detail = isEmpty ? t('nothing posted yet') : t('nothing new since your last visit');
    return { tone: 'ok', title: t("You're all caught up"), detail };
  }
  return {
    tone: 'new',
    title: t('{count} new', { count: unseen }),
    detail: t('since your last visit'),
    action: { label: t('Mark all read'), onClick: onMarkAllRead },
  };
}

export function StatusLine(props: Props) {
  const status = statusOf(props, useT());
  return (
    <span className={styles.status} aria-live="polite">
      {status ? (
        <>
          <Dot tone={status.tone} />
          <b>{status.title}</b> {status.detail}
        </>
      ) : (
        <Skeleton width={230} />
      )}
      {status?.action && (
        <>
          <span aria-hidden>·</span>
          <Button look="link" onClick={status.action.onClick}>
            {status.action.label}
          </Button>
        </>
      )}
    </span>
  );
}
