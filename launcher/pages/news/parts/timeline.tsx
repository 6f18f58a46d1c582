/*
 * Draws a list of releases and the button that heads an item in it. The list element passes its
 * attributes on, while the button takes date formatting and the read action from the news
 * environment, so a caller supplies just the release.
 */
import type { OlHTMLAttributes } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { ReleaseItem } from '../feed/feed.ts';
import { mark } from '../fit/marks.ts';
import { useNewsEnv } from './env.ts';
import { Meta, NewMark } from './text.tsx';
import styles from './timeline.module.css';

/** Releases on a line, newest first. Each item begins with a `VersionRow`. */
export const Timeline = ({ className, ...list }: OlHTMLAttributes<HTMLOListElement>) => (
  <ol className={cx(styles.timeline, className)} {...list} />
);

/**
 * The open release says "Reading" in the place where another row has its new mark, so the two
 * never stand together.
 */
export function VersionRow({ release, isOpen }: { release: ReleaseItem; isOpen?: boolean }) {
  const t = useT();
  const { dates, onRead } = useNewsEnv();
  return (
    <button type="button" onClick={() => onRead(release.key)}>
      <b>v{release.version}</b>
      <Meta>
        {dates.day(release.time)}
        {isOpen ? <em>{t('Reading')}</em> : <NewMark of={release} />}
      </Meta>
      <small className="ellipsis" {...mark('count')} />
    </button>
  );
}
