/*
 * Shows how many new games, game updates and app releases came after a news item, with a row of
 * poster buttons for the games. The summary arrives ready-made through the props, and nothing here
 * filters by date. A poster opens its game through the news environment, while the header link and
 * the closing tile both call `onSeeNew`. At most MOST_ROWS posters are rendered, but `data-total`
 * carries the full number. That number and the `mark` attributes label the elements for the
 * fitting set up with `useFitted`.
 */
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import { shortName } from '../feed/names.ts';
import { fitPosters } from '../fit/fit-reader.ts';
import { MOST_ROWS, mark } from '../fit/marks.ts';
import { useFitted } from '../fit/use-fitted.ts';
import { TextLink } from '../parts/controls.tsx';
import { useNewsEnv } from '../parts/env.ts';
import panel from '../parts/surfaces.module.css';
import { Count, NewMark } from '../parts/text.tsx';
import styles from './reader.module.css';
import type { SinceSummary } from './since.ts';

/**
 * Extending SinceSummary lets the result of `sinceSummary` be passed on as it is, together with
 * the two props below.
 */
interface Props extends SinceSummary {
  caption: string;
  onSeeNew: () => void;
}

/** Fills the room below a short item with what has happened since. */
export function SinceStrip({ caption, newGames, gameUpdates, appReleases, onSeeNew }: Props) {
  const t = useT();
  const { onOpenGame } = useNewsEnv();
  const { ref } = useFitted(fitPosters);
  // This return has to stay below the hooks, because React needs the same hooks to run in every
  // render. An item without a date ends here too: `sinceSummary` then counts nothing as later.
  if (!newGames.length && !gameUpdates && !appReleases) return null;
  return (
    <section ref={ref} className={styles.since} aria-label={caption}>
      <header>
        <h2 className={panel.caption}>{caption}</h2>
        <Count>{tCount(newGames.length, '{count} new game', '{count} new games')}</Count>
        <Count>{tCount(gameUpdates, '{count} game update', '{count} game updates')}</Count>
        <Count>{tCount(appReleases, '{count} app release', '{count} app releases')}</Count>
        <TextLink icon="arrow" onClick={onSeeNew}>
          {t('See everything new')}
        </TextLink>
      </header>
      {newGames.length > 0 && (
        <div className={styles.posters} {...mark('posters')} data-total={newGames.length}>
          {newGames.slice(0, MOST_ROWS).map((game) => (
            <button
              key={game.id}
              type="button"
              title={game.name}
              {...mark('poster')}
              onClick={() => onOpenGame(game)}
            >
              <Art src={posterArt(game)} name={game.name} />
              <NewMark of={game} />
              <small className="ellipsis">{shortName(game.name)}</small>
            </button>
          ))}
          <button type="button" {...mark('more-posters')} onClick={onSeeNew}>
            <span className={styles.more}>
              <b {...mark('count')} /> {t('more new games')}
            </span>
          </button>
        </div>
      )}
    </section>
  );
}
