/*
 * Holds the state of the news page: the item being read, the board's choices, the lane side and
 * whether the board is narrow. Feed and choices go through boardView, whose result fills Board and
 * also decides, through gamesBeside, which new games stand next to it. While readKey matches an
 * item in the feed, ReadingView replaces the board and its lanes, and showBoard clears the key
 * again. Searches from either view end in the same choices, so one started while reading is in
 * place when the board returns.
 */
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { isTextField } from '#launcher/kit/layers/focus.ts';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { useHeadingFocus } from '#launcher/kit/page/use-heading-focus.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { Board } from './board/board.tsx';
import type { BoardChoices } from './board/board-view.ts';
import { boardView, gamesBeside, NO_CHOICES, searchFor } from './board/board-view.ts';
import { gameOf } from './feed/feed.ts';
import { isUnseenGame, isUnseenItem, useLastVisit } from './feed/last-visit.ts';
import { normalizeQuery } from './feed/search.ts';
import { useFeed } from './feed/use-feed.ts';
import { NewsEnvProvider } from './parts/env.ts';
import { usePageKeys } from './parts/use-page-keys.ts';
import type { Side } from './shell/lanes.tsx';
import { Lanes } from './shell/lanes.tsx';
import { ReadingView } from './shell/reading-view.tsx';
import { SearchBox } from './shell/search-box.tsx';
import styles from './shell/shell.module.css';
import { StatusLine } from './shell/status-line.tsx';
import { useEnv } from './shell/use-env.ts';

/**
 * Both go to boardView as the page size. isNarrow starts as false, so the first render uses 5, and
 * a setNarrow(true) from Board brings it down to 3.
 */
const PAGE_NARROW = 3;
const PAGE_WIDE = 5;

export interface QuietNewsPageProps {
  onOpenGame: (game: CatalogGame) => void;
  onAddGame: (game: CatalogGame) => Promise<void>;
  onBack: () => void;
  onBrowseGames: () => void;
}

/** What the team tells, and what changed in each release. The page fills its window and never scrolls. */
export function QuietNewsPage({ onOpenGame, onAddGame, onBack, onBrowseGames }: QuietNewsPageProps) {
  const t = useT();
  // The function itself is passed, so React calls it once, on mount. Feed, last visit and env then
  // share one moment that later renders don't move.
  const [now] = useState(Date.now);
  const feed = useFeed(now);
  const hasLoaded = feed.postsState === 'ready' && feed.releasesState === 'ready';
  const { baseline, markAllRead } = useLastVisit(now, feed.games, hasLoaded);

  // A key and not the item, which is looked up again in each render, so after a refresh the reader
  // gets the feed's current object.
  const [readKey, setReadKey] = useState<string | null>(null);
  const [choices, setChoices] = useState(NO_CHOICES);
  const [side, setSide] = useState<Side>('team');
  const [isNarrow, setNarrow] = useState(false);
  // Merges into the latest state, so two changes made in one event both survive.
  const choose = (change: Partial<BoardChoices>) => setChoices((before) => ({ ...before, ...change }));
  const q = normalizeQuery(choices.query);
  const env = useEnv(feed, { q, now, baseline, onOpenGame, onAddGame, onRead: setReadKey });

  const pageSize = isNarrow ? PAGE_NARROW : PAGE_WIDE;
  const board = boardView({ feed, choices, choose, pageSize, onBrowseGames, t, dates: env.dates });
  const { onBoard, laneGames, leadGame } = gamesBeside(board.body, feed.newGames.list);
  // An item that a refresh took away leaves the board to be shown.
  const item = feed.everything.find(({ key }) => key === readKey);
  // The open item's game comes first, or the board's lead game while nothing is read. If that
  // gives none, the first lane game supplies the art.
  const artGame = (item ? gameOf(item) : leadGame) ?? laneGames[0];
  const art = wideArt(artGame);
  const unseen =
    feed.everything.filter((other) => isUnseenItem(other, baseline)).length +
    feed.newGames.list.filter((game) => isUnseenGame(game, baseline)).length;

  const page = useRef<HTMLElement>(null);
  const searchField = useRef<HTMLInputElement>(null);
  const showBoard = () => setReadKey(null);
  useHeadingFocus(page, item ? 'read' : 'board');
  usePageKeys((event) => {
    if (event.key === 'Escape' && !isTextField(event.target)) showBoard();
    if (event.key.toLowerCase() !== 'k' || !(event.ctrlKey || event.metaKey)) return;
    event.preventDefault();
    // While an item is read, SearchBox isn't mounted and searchField is empty. flushSync renders
    // the board at once, so that the focus call after it finds the input.
    flushSync(showBoard);
    searchField.current?.focus();
  });

  return (
    <section
      ref={page}
      className={styles.page}
      aria-label={t('News & updates')}
      tabIndex={-1}
      data-fills-window
    >
      {art && <Backdrop src={art} />}
      <NewsEnvProvider value={env}>
        {item ? (
          <ReadingView
            feed={feed}
            item={item}
            unseen={unseen}
            mine={choices.mine}
            onMine={board.header.kind === 'months' ? board.header.onMine : (mine) => choose({ mine })}
            onLeave={showBoard}
            onSeeNewGames={() => {
              // React batches the three updates of this click into one render, so the board
              // appears with the games side and the new search already set.
              setSide('games');
              choose(searchFor(''));
              showBoard();
            }}
            onSearch={(query) => {
              choose(searchFor(query));
              showBoard();
            }}
          />
        ) : (
          <>
            <PageHead
              title={t('News & updates')}
              lede={<StatusLine feed={feed} unseen={unseen} onMarkAllRead={markAllRead} />}
              onBack={onBack}
            >
              <SearchBox
                field={searchField}
                query={choices.query}
                onQuery={(query) => choose(searchFor(query))}
              />
            </PageHead>
            <Lanes
              feed={feed}
              laneGames={laneGames}
              onBoard={onBoard}
              side={side}
              onSide={setSide}
              onBrowseGames={onBrowseGames}
            >
              <Board {...board} isNarrow={isNarrow} onNarrow={setNarrow} />
            </Lanes>
          </>
        )}
      </NewsEnvProvider>
    </section>
  );
}
