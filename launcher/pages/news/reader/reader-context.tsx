/*
 * Builds the column beside the open item: its source on top, then the history of releases, then a
 * card for the next item. ReaderContext picks the game's facts or a plain panel for posts and the
 * app, and History fills the room below. That room is measured after layout, and the result only
 * feeds the count in the footer; the rows rendered depend on the open item's position. Opening
 * another item goes through onRead, while the footer link hands a name to onSearch.
 */
import { useState } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { NewsFeedItem, ReleaseItem } from '../feed/feed.ts';
import { gameOf } from '../feed/feed.ts';
import { createdAt } from '../feed/new-games.ts';
import { fitContext } from '../fit/fit-reader.ts';
import { MOST_ROWS, mark } from '../fit/marks.ts';
import { useFitted } from '../fit/use-fitted.ts';
import { AppLine } from '../parts/app-line.tsx';
import { ArtBox, GameIcon } from '../parts/art.tsx';
import { TextLink } from '../parts/controls.tsx';
import { useItemNames, useNewsEnv } from '../parts/env.ts';
import { NIcon } from '../parts/icons.ts';
import panel from '../parts/surfaces.module.css';
import { Count, dotted, Entries, Meta } from '../parts/text.tsx';
import { Timeline, VersionRow } from '../parts/timeline.tsx';
import { GameFacts } from './game-facts.tsx';
import styles from './sides.module.css';

interface Props {
  item: NewsFeedItem;
  /** The releases of the item's game, or else the application's. */
  history: readonly ReleaseItem[];
  /**
   * Undefined when nothing follows, and then no card is drawn.
   */
  next: NewsFeedItem | undefined;
  /**
   * Receives the display name of the game, or the translated name of the app, as the query.
   */
  onSearch: (query: string) => void;
}

/** What the open item means for the streamer, what came before it, and what to read next. */
export function ReaderContext({ item, history, next, onSearch }: Props) {
  const t = useT();
  // A post and an app release both come without a game here, so isPost is what tells their panels
  // apart.
  const game = gameOf(item);
  const isPost = item.kind === 'post';
  return (
    <aside className={styles.context} aria-label={t('About this item')}>
      {game ? (
        <GameFacts game={game} />
      ) : (
        <div className={cx(panel.panel, styles.source)}>
          <div className={panel.source}>
            <GameIcon game={null} />
            <div>
              <h2>{isPost ? t('From the team') : t('Kelvori app')}</h2>
              {isPost ? <Meta>{t('Launches and big news')}</Meta> : <AppLine />}
            </div>
          </div>
          {isPost && <Meta tone="new">{t('New posts show in News & updates')}</Meta>}
        </div>
      )}
      <History item={item} history={history} next={next} onSearch={onSearch} />
    </aside>
  );
}

/** Watches the room that the cards above leave, which changes when their answers arrive. */
function History({ item, history, next, onSearch }: Props) {
  const t = useT();
  const { dates } = useNewsEnv();
  // Until the first measurement the whole history counts as shown, so the footer starts with "All"
  // and not with a number of hidden releases.
  const [shown, setShown] = useState(history.length);
  // The callback runs with the measured room, and fitContext turns it into the number of releases
  // that count as shown.
  const { ref } = useFitted((room) => setShown(fitContext(room)));
  const game = gameOf(item);
  const name = game?.name ?? t('Kelvori app');
  const title = game ? t('{name} updates', { name }) : name;
  // Zero stands for no date, either because there is no game or because its date is unknown; the
  // "Added" row needs a value above zero.
  const added = game ? createdAt(game) : 0;
  // This is -1 for an item that is not in the history, such as a post.
  const position = history.findIndex(({ key }) => key === item.key);
  // Half of the rendered rows lie before the open release and half from it onwards. If MOST_ROWS
  // were 12, position 10 would give end 16 and rows 4 to 15. At position 0, or at -1 raised to 0,
  // end is 6 and the first six rows are rendered. The "Added" row closes the line only when end
  // reaches the oldest release; otherwise it would seem to follow directly on a release that has
  // older ones behind it.
  const end = Math.max(0, position) + MOST_ROWS / 2;
  // Measured against the full history and not the rendered slice, so the releases outside the
  // slice are in the number too: 30 releases with 5 shown read "+25 more".
  const hidden = history.length - shown;
  return (
    <div ref={ref} className={styles.room}>
      <section className={cx(panel.panel, styles.history)} aria-label={title}>
        <header>
          <div className={panel.head}>
            <h2 className="ellipsis" title={title}>
              {title}
            </h2>
            <Count>{history.length}</Count>
          </div>
          {item.kind === 'post' && <AppLine />}
        </header>
        <Timeline className={styles.releases} {...mark('history')}>
          {history.slice(Math.max(0, end - MOST_ROWS), end).map((release) => (
            <li key={release.key} {...mark('release')} aria-current={release.key === item.key || undefined}>
              <VersionRow release={release} isOpen={release.key === item.key} />
              {release.entries.length > 0 && <Entries entries={release.entries} />}
            </li>
          ))}
          {added > 0 && end >= history.length && (
            <li>
              <div>
                <b>{t('Added')}</b>
                <Meta>{t('{date} · joined Kelvori', { date: dates.day(added) })}</Meta>
              </div>
            </li>
          )}
        </Timeline>
        <footer className={panel.foot}>
          <small>
            {hidden > 0
              ? t('+{count} more', { count: hidden })
              : t('All {count} shown', { count: history.length })}
          </small>
          <TextLink icon="arrow" onClick={() => onSearch(name)}>
            {game ? t('All {name} updates', { name }) : t('All app releases')}
          </TextLink>
        </footer>
      </section>
      {next && <NextCard item={next} label={item.kind === 'post' ? t('Latest') : t('Older')} />}
    </div>
  );
}

function NextCard({ item, label }: { item: NewsFeedItem; label: string }) {
  const t = useT();
  const { dates, access, liveGameId, onRead } = useNewsEnv();
  const names = useItemNames();
  const game = gameOf(item);
  const isLive = game?.id === liveGameId;
  // Live wins over owned, so a live game in the library reads "Live game". With neither, the value
  // is falsy and the date is the only text left for the line.
  const status = isLive ? t('Live game') : game && access(game).kind === 'owned' && t('In your library');
  return (
    <button type="button" className={styles.next} {...mark('next')} onClick={() => onRead(item.key)}>
      <ArtBox game={game} posters={6} className={styles.nextArt} />
      <span className={styles.nextText}>
        <span className={panel.caption}>{label}</span>
        <b className="ellipsis">{names.title(item)}</b>
        <Meta tone={isLive ? 'ok' : undefined}>{dotted(status, dates.day(item.time))}</Meta>
      </span>
      <NIcon name="arrow" />
    </button>
  );
}
