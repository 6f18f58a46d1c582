/*
 * Lists the names of a game's enabled events, up to a limit, for a view of that game.
 */
import { useQuery } from '@tanstack/react-query';
import { gameCommandOpts } from '#launcher/data/games.ts';
import catalogue from '#launcher/features/catalogue/catalogue.module.css';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import styles from './library.module.css';

/** A taste of the game's events; nothing while they load or when they can't be read. */
export function EventChips({ gameId, limit }: { gameId: string; limit: number }) {
  const t = useT();
  const tCatalog = useTCatalog();
  // `data` is undefined until a first success, so the default turns loading and failure into an
  // empty list, which renders nothing.
  const { data = [] } = useQuery(gameCommandOpts.list(gameId));
  const events = data.filter(({ enabled }) => enabled);
  if (!events.length) return null;
  // The heading counts all enabled events, not just the listed ones: 7 events with a limit of 4
  // give four names and "+3 more".
  return (
    <div className={styles.events}>
      <p className={catalogue.caption}>
        {t('What viewers can trigger')} <b>{events.length}</b>
      </p>
      <ul>
        {events.slice(0, limit).map(({ id, name, code }) => (
          <li key={id} className="ellipsis">
            {name ? tCatalog(name) : code}
          </li>
        ))}
        {events.length > limit && (
          <li className={styles.more}>{t('+{count} more', { count: events.length - limit })}</li>
        )}
      </ul>
    </div>
  );
}
