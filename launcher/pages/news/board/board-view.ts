/*
 * Turns the feed and the streamer's choices into plain data for the board: a header with its
 * callbacks, and a body of cards or a message. Nothing is stored here. Callbacks hand partial
 * changes to `choose`, and the owner has to merge them and build the view again. A search takes
 * precedence over everything else, followed by the loading state, the message for an empty release
 * list and finally the months. Both the search and the months cut their page with the same helper,
 * which keeps the start inside the list.
 */
import type { Translate } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { Dates } from '../feed/dates.ts';
import type { NewsFeedItem } from '../feed/feed.ts';
import { gameOf } from '../feed/feed.ts';
import type { MonthGroup } from '../feed/months.ts';
import { monthKey, monthsWithCounts } from '../feed/months.ts';
import { normalizeQuery, postMatches, releaseMatches } from '../feed/search.ts';
import type { Feed } from '../feed/use-feed.ts';
import type { Range } from '../parts/controls.tsx';
import type { NIconName } from '../parts/icons.ts';
import type { LaneMessage } from '../parts/states.tsx';

export type SearchTab = 'game' | 'post' | 'app';

/** What the streamer has chosen on the board. */
export interface BoardChoices {
  /**
   * Kept as typed; matching uses a normalized copy and the header shows a trimmed one.
   */
  query: string;
  mine: boolean;
  /** The first card while no month is picked. */
  boardStart: number;
  /**
   * While this month has cards it decides the page and `boardStart` is ignored. Paging sets it
   * back to null.
   */
  anchorMonth: string | null;
  /** Null: the first tab that has results. */
  searchTab: SearchTab | null;
  searchStart: number;
}

/** A new query starts at its first result. */
export const searchFor = (query: string) => ({ query, searchTab: null, searchStart: 0 });

export const NO_CHOICES: BoardChoices = { ...searchFor(''), mine: false, boardStart: 0, anchorMonth: null };

/**
 * `from` and `to` count from 1 and include both ends: the second page of five in a list of 12
 * reads 6 to 10.
 */
type BoardPager = Range & { onPage(direction: -1 | 1): void };

export interface MonthsHeader {
  kind: 'months';
  total: number;
  months: MonthGroup[];
  /**
   * The month of the first card, or the picked month when the filter has left it empty.
   */
  activeMonth: string | null;
  onPickMonth(key: string): void;
  mine: boolean;
  onMine(mine: boolean): void;
  /**
   * Null only when no cards are shown; a single page still has its range. The search header
   * differs and drops its pager when one page holds all results.
   */
  pager: BoardPager | null;
}

export interface SearchHeader {
  kind: 'search';
  query: string;
  tabs: { id: SearchTab; label: string; count: number }[];
  tab: SearchTab;
  onTab(tab: SearchTab): void;
  onClear(): void;
  pager: BoardPager | null;
}

export type BoardHeader = { kind: 'loading' } | { kind: 'hidden' } | MonthsHeader | SearchHeader;

export interface BoardMessage extends LaneMessage {
  kind: 'state';
  action: { label: string; icon?: NIconName; onClick(): void };
  /** The months that aren't empty. */
  jump?: { months: MonthGroup[]; onPick(key: string): void };
}

export type BoardBody =
  { kind: 'loading'; count: number } | { kind: 'cards'; items: NewsFeedItem[] } | BoardMessage;

export interface BoardView {
  header: BoardHeader;
  body: BoardBody;
}

interface Inputs {
  feed: Pick<Feed, 'gameReleases' | 'appReleases' | 'posts' | 'ownedIds' | 'releasesState' | 'retry'>;
  choices: BoardChoices;
  /**
   * Must merge the change into the current choices, because callers pass only the fields that
   * change.
   */
  choose(change: Partial<BoardChoices>): void;
  pageSize: number;
  onBrowseGames(): void;
  t: Translate;
  dates: Dates;
}

/** Posts and the application's releases concern everybody. */
export function concernsOwner(item: NewsFeedItem, ownedIds: ReadonlySet<string>): boolean {
  const game = gameOf(item);
  return !game || ownedIds.has(game.id);
}

/**
 * A page may start at any index, not just at multiples of `size`, since a picked month can begin
 * anywhere. An empty list gives no items and the range 1 to 0, so callers leave the pager out in
 * that case.
 */
function pageOf(list: readonly NewsFeedItem[], wanted: number, size: number, goTo: (start: number) => void) {
  // The outer `max` matters for an empty list, where the last index is -1 and the start must still
  // be 0.
  const clamp = (start: number) => Math.max(0, Math.min(start, list.length - 1));
  const start = clamp(wanted);
  const items = list.slice(start, start + size);
  const pager: BoardPager = {
    from: start + 1,
    to: start + items.length,
    total: list.length,
    // Steps from the clamped start, not from the wanted one, so a start left over from a longer
    // list can't swallow a click. With 12 items and a size of 5, going back from 1 gives 0.
    onPage: (direction) => goTo(clamp(start + direction * size)),
  };
  return { items, pager };
}

function searchView(q: string, { feed, choices, choose, pageSize, t }: Inputs): BoardView {
  const appName = t('Kelvori app');
  // All three lists are searched, whichever tab is open, because the tabs show their counts. The
  // "only my games" choice plays no part here.
  const results = {
    game: feed.gameReleases.filter((item) => releaseMatches(item, q, appName)),
    post: feed.posts.filter((item) => postMatches(item, q)),
    app: feed.appReleases.filter((item) => releaseMatches(item, q, appName)),
  };
  const tabOf = (id: SearchTab, label: string) => ({ id, label, count: results[id].length });
  const tabs = [tabOf('game', t('Game updates')), tabOf('post', t('News')), tabOf('app', t('App releases'))];
  // A tab picked by hand stays open even without results. Otherwise counts of 0, 1 and 0 open the
  // posts, and three zeros fall back to the games.
  const tab = choices.searchTab ?? tabs.find(({ count }) => count)?.id ?? 'game';
  const query = choices.query.trim();
  const onClear = () => choose(searchFor(''));
  const { items, pager } = pageOf(results[tab], choices.searchStart, pageSize, (searchStart) =>
    choose({ searchStart }),
  );
  return {
    header: {
      kind: 'search',
      query,
      tabs,
      tab,
      onTab: (searchTab) => choose({ searchTab, searchStart: 0 }),
      onClear,
      pager: pager.total > pageSize ? pager : null,
    },
    body: items.length
      ? { kind: 'cards', items }
      : {
          kind: 'state',
          icon: 'search',
          title: t('Nothing matches “{query}”', { query }),
          text: t('Try another word, or clear the search.'),
          action: { label: t('Clear search'), onClick: onClear },
        },
  };
}

function withoutReleases({ feed, onBrowseGames, t }: Inputs): Omit<BoardMessage, 'kind'> {
  // `as const` keeps the icon's name a literal type, as a plain string wouldn't fit `NIconName`.
  const action = { label: t('Try again'), icon: 'refresh', onClick: feed.retry } as const;
  if (feed.releasesState === 'error') {
    const text = t('Something went wrong on our side. Your games, gifts and LIVE still work.');
    return { icon: 'alert', title: t("Couldn't load game updates"), text, action };
  }
  if (feed.releasesState === 'offline') {
    const text = t("Game updates load as soon as you're back online. Your games and gifts still work.");
    return { icon: 'wifi', title: t("You're offline"), text, action };
  }
  return {
    icon: 'inbox',
    title: t('No changelog entries yet.'),
    text: t('When a game on Kelvori gets an update, it shows up here with what changed.'),
    action: { label: t('Browse all games'), onClick: onBrowseGames },
  };
}

function monthsView({ feed, choices, choose, pageSize, t, dates }: Inputs): BoardView {
  const { mine, anchorMonth, boardStart } = choices;
  const list = feed.gameReleases.filter((item) => !mine || concernsOwner(item, feed.ownedIds));
  // Months are taken from all releases but counted in the filtered list, so switching the filter
  // never removes a month from the strip.
  const months = monthsWithCounts(feed.gameReleases, list);
  // Finds the month's first card, which relies on the list keeping each month's releases together.
  const anchorAt = anchorMonth ? list.findIndex(({ time }) => monthKey(time) === anchorMonth) : -1;
  // A month that a refresh took away altogether is forgotten.
  const emptyMonth = months.find(({ key, count }) => key === anchorMonth && !count)?.key;
  const { items, pager } = pageOf(list, anchorAt < 0 ? boardStart : anchorAt, pageSize, (start) =>
    choose({ anchorMonth: null, boardStart: start }),
  );
  // An empty picked month stays active although `pageOf` has fallen back to other items;
  // `hasCards` keeps those off the board.
  const activeMonth = emptyMonth ?? monthKey(items[0]?.time ?? 0);
  const hasCards = items.length > 0 && !emptyMonth;
  const onPickMonth = (key: string) => choose({ anchorMonth: key });
  // Anchors the month on show before the list changes length, since the old `boardStart` would
  // point at another release in the new list.
  const onMine = (next: boolean) => choose({ anchorMonth: activeMonth, mine: next });
  return {
    header: {
      kind: 'months',
      total: list.length,
      months,
      activeMonth,
      onPickMonth,
      mine,
      onMine,
      pager: hasCards ? pager : null,
    },
    body: hasCards
      ? { kind: 'cards', items }
      : {
          kind: 'state',
          icon: 'filter',
          title:
            emptyMonth && list.length
              ? t('None of your games updated in {month}', { month: dates.month(emptyMonth) })
              : t('None of your games have updates yet'),
          text: t("You're seeing only the games in your library."),
          action: { label: t('Show all games'), onClick: () => onMine(false) },
          jump: { months: months.filter(({ count }) => count), onPick: onPickMonth },
        },
  };
}

/** What the board shows, with the actions behind its controls. */
export function boardView(inputs: Inputs): BoardView {
  const { feed, choices, pageSize } = inputs;
  const q = normalizeQuery(choices.query);
  // Comes before the loading and error checks, so posts can be searched while the releases are
  // missing.
  if (q) return searchView(q, inputs);
  if (feed.releasesState === 'loading')
    return { header: { kind: 'loading' }, body: { kind: 'loading', count: pageSize } };
  if (!feed.gameReleases.length)
    return { header: { kind: 'hidden' }, body: { kind: 'state', ...withoutReleases(inputs) } };
  return monthsView(inputs);
}

/** A new game that has a card on the board isn't listed beside it again. */
export function gamesBeside(body: BoardBody, newGames: readonly CatalogGame[]) {
  // Cards without a game add nothing, because `flatMap` drops the empty array.
  const onCards = body.kind === 'cards' ? body.items.flatMap((item) => gameOf(item) ?? []) : [];
  // The set leaves one entry per game in card order. Games are compared by reference, so the cards
  // and `newGames` must share the same catalogue objects.
  const onBoard = [...new Set(onCards)].filter((game) => newGames.includes(game));
  return { onBoard, laneGames: newGames.filter((game) => !onBoard.includes(game)), leadGame: onCards[0] };
}
