/*
 * Sums up a stream session in three figures and a list of its top viewers. All of it comes from
 * the stats passed in, and the numbers are formatted for the launcher's language.
 */
import { useLocale, useT } from '#launcher/kit/text.ts';
import type { LiveSessionStats } from '#shared/live/session.ts';
import styles from './home.module.css';

export function Scoreboard({ stats }: { stats: LiveSessionStats }) {
  const t = useT();
  const figures = new Intl.NumberFormat(useLocale());
  // Label, value and detail of each figure. The label doubles as the React key, so no two may
  // translate to the same text.
  const numbers: [string, number, string][] = [
    [t('Gift value'), stats.giftValue, stats.giftValueUnit],
    [t('Gifts'), stats.gifts, t('this stream')],
    [t('Game events'), stats.eventsFired, t('sent to the game')],
  ];
  // Viewers appear in the order the stats give them, without sorting here. An empty list is
  // replaced by a hint.
  return (
    <section className={styles.scores} aria-label={t('This stream')}>
      {numbers.map(([label, value, detail]) => (
        <div key={label}>
          <h3>{label}</h3>
          <strong className="ellipsis">{figures.format(value)}</strong>
          <small>{detail}</small>
        </div>
      ))}
      <div className={styles.viewers}>
        <h3>{t('Top viewers')}</h3>
        {stats.topGifters.length ? (
          <ol>
            {stats.topGifters.map(({ nickname, value }, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a place on the podium is what it is.
              <li key={place}>
                <span className="ellipsis" title={nickname}>
                  {nickname}
                </span>
                <b>{figures.format(value)}</b>
              </li>
            ))}
          </ol>
        ) : (
          <small>{t('The biggest gifters appear here.')}</small>
        )}
      </div>
    </section>
  );
}
