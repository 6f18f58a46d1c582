/*
 * Renders one feed item as a card, whether it is a post, a game's release or a release of the
 * application. The item's game, if it has one, decides on the name, the status and the action; the
 * item's kind decides on the text. Text that matches the current query is moved to the front,
 * because the card is later cut to fit. The marks on its elements are shared with the fitting
 * code, so they have to stay in step with it.
 */
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { NewsFeedItem, ReleaseItem } from '../feed/feed.ts';
import { gameOf } from '../feed/feed.ts';
import { createdAt, isNewGame } from '../feed/new-games.ts';
import { markdownToPlain, SEPARATOR } from '../feed/notes.ts';
import { includes, matchFirst } from '../feed/search.ts';
import { MOST_ROWS, mark } from '../fit/marks.ts';
import { ArtBox, ItemIcon } from '../parts/art.tsx';
import { GameAction, GameName, OwnStatus, TextLink } from '../parts/controls.tsx';
import { useItemNames, useNewsEnv } from '../parts/env.ts';
import { SkeletonEntries } from '../parts/states.tsx';
import { Entries, Hl, Meta, NewMark } from '../parts/text.tsx';
import styles from './board.module.css';

/**
 * `isLead` is set for the first card of a page and adds the ownership status, which needs a game
 * as well. The footer's link passes the item's key to `onRead`, so keys must identify an item
 * across the feed.
 */
export function FeedCard({ item, isLead }: { item: NewsFeedItem; isLead: boolean }) {
  const t = useT();
  const { q, now, dates, onRead } = useNewsEnv();
  const names = useItemNames();
  // Empty for posts and for the application's own releases. These show the item's name as a title
  // and have no game action.
  const game = gameOf(item);
  return (
    <article className={styles.card} aria-label={names.title(item)} {...mark('card')}>
      <ArtBox game={game} posters={7} className={styles.art} />
      <header>
        <ItemIcon item={item} />
        <div>
          {game ? (
            <GameName game={game} />
          ) : (
            <b className={styles.title}>
              <Hl text={names.name(item)} />
            </b>
          )}
          <Meta>
            <span className={styles.version}>
              {item.kind === 'post' ? t('News') : <Hl text={`v${item.version}`} />}
            </span>
            <span>{dates.day(item.time)}</span>
            <NewMark of={item} />
            {game && isNewGame(game, now) && (
              <span
                className={styles.newGame}
                title={t('Added to Kelvori {date}', { date: dates.day(createdAt(game)) })}
              >
                {t('New game')}
              </span>
            )}
          </Meta>
        </div>
        {isLead && game && (
          <span className={styles.status}>
            <OwnStatus game={game} />
          </span>
        )}
      </header>
      {item.kind === 'post' ? (
        <Notes text={matchFirst(item.paragraphs, (text) => includes(text, q)).join(' ')} />
      ) : (
        <Changes release={item} />
      )}
      <footer>
        <div>
          <small {...mark('count')} />
          <TextLink icon="arrow" onClick={() => onRead(item.key)}>
            {item.kind === 'post' ? t('Read post') : t('Read notes')}
          </TextLink>
        </div>
        {game && <GameAction game={game} />}
      </footer>
    </article>
  );
}

/**
 * The mark sits on the paragraph itself, around the highlighted text, so both posts and releases
 * without usable entries offer the same element for fitting.
 */
const Notes = ({ text }: { text: string }) => (
  <p className={styles.notes} {...mark('notes')}>
    <Hl text={text} />
  </p>
);

/** What the search found comes first, since most of the rest is cut. */
function Changes({ release: { entries, body } }: { release: ReleaseItem }) {
  const t = useT();
  const { q } = useNewsEnv();
  const isHit = (text: string) => includes(text, q);
  const notes = markdownToPlain(body);
  // True only if the notes contain the query and no entry does. With the entry "Crash fixed" and
  // the notes "New map", a search for "map" shows the notes, while "crash" keeps the entries.
  const isFoundInNotes = isHit(notes) && !entries.some(({ text }) => isHit(text));
  if (entries.length && !isFoundInNotes) {
    // Ordering has to come before the limit, or a match beyond `MOST_ROWS` would be cut off and
    // the card wouldn't show why it was found.
    const ordered = matchFirst(entries, ({ text }) => isHit(text));
    return <Entries entries={ordered} limit={MOST_ROWS} className={styles.lines} />;
  }
  // Notes are reordered piece by piece and joined again with the same separator. Empty notes split
  // into one empty string, which joins to an empty one and gives way to the fallback text.
  const ordered = matchFirst(notes.split(SEPARATOR), isHit).join(SEPARATOR);
  return <Notes text={ordered || t('No notes for this release.')} />;
}

/**
 * Uses the same card, art and line styles as a real card, so the placeholder takes its place in
 * the grid. A lead card is wider, hence the smaller percentages.
 */
export const SkeletonCard = ({ isLead }: { isLead: boolean }) => (
  <div className={styles.card}>
    <div className={styles.art}>
      <Skeleton height="100%" />
    </div>
    <header>
      <Skeleton width="var(--icon-size)" height="var(--icon-size)" />
      <div>
        <Skeleton width={isLead ? '36%' : '70%'} height={15} />
        <Skeleton width={isLead ? '22%' : '44%'} height={12} />
      </div>
    </header>
    <div className={styles.lines}>
      <SkeletonEntries widths={['74%', '48%']} />
    </div>
    <footer>
      <Skeleton width={84} height={14} />
      <Skeleton width={58} height={28} />
    </footer>
  </div>
);
