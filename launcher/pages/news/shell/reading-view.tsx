/*
 * Shows one opened news item between an index of items and a context column, under a header with a
 * way back and steps to the neighbouring items. The filtered list feeds both the index and the
 * step buttons, so these move through the same items that the index is given. Choosing a neighbour
 * calls `onRead` from the news environment with its key, and the parent then decides which item is
 * passed in.
 */
import { Button } from '#launcher/kit/button.tsx';
import { BackButton } from '#launcher/kit/page/back-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { concernsOwner } from '../board/board-view.ts';
import type { NewsFeedItem } from '../feed/feed.ts';
import { gameOf } from '../feed/feed.ts';
import type { Feed } from '../feed/use-feed.ts';
import { useItemNames, useNewsEnv } from '../parts/env.ts';
import { NIcon } from '../parts/icons.ts';
import { Meta } from '../parts/text.tsx';
import { Reader } from '../reader/reader.tsx';
import { ReaderContext } from '../reader/reader-context.tsx';
import { ReaderIndex } from '../reader/reader-index.tsx';
import { sinceSummary } from '../reader/since.ts';
import styles from './shell.module.css';

interface Props {
  feed: Feed;
  item: NewsFeedItem;
  unseen: number;
  mine: boolean;
  onMine: (mine: boolean) => void;
  /**
   * Serves the back button and is also the reader's `onSeeNew`.
   */
  onLeave: () => void;
  onSeeNewGames: () => void;
  onSearch: (query: string) => void;
}

export function ReadingView({ feed, item, unseen, mine, onMine, onLeave, onSeeNewGames, onSearch }: Props) {
  const t = useT();
  const names = useItemNames();
  // With `mine` off the whole feed is kept. With it on, the open item itself may drop out of the
  // list.
  const list = feed.everything.filter((other) => !mine || concernsOwner(other, feed.ownedIds));
  // `indexOf` compares by identity, so `item` must be the very object held in `feed.everything`,
  // not a copy with the same key.
  const position = list.indexOf(item);
  // The list runs from newest to oldest. At position 0 of three, `newer` is undefined and `older`
  // is the item at 1. The test for -1 matters: without it, an item that the filter removed would
  // get the list's first entry as its older neighbour, since -1 + 1 is 0.
  const [newer, older] = position < 0 ? [] : [list[position - 1], list[position + 1]];
  // Besides the breadcrumb, this picks the history: releases of the same game if there is one,
  // otherwise the app's releases.
  const game = gameOf(item);
  const isPost = item.kind === 'post';
  return (
    <>
      <header className={styles.header}>
        <BackButton title={t('Back to News & updates')} onClick={onLeave}>
          {t('News & updates')}
          {unseen > 0 && <Meta tone="new">{t('{count} new', { count: unseen })}</Meta>}
        </BackButton>
        <nav className={styles.crumbs} aria-label={t('You are here')}>
          {isPost ? t('From the team') : game ? t('Game updates') : t('Kelvori app')}
          <NIcon name="right" size={14} />
          <b className="ellipsis">{names.title(item)}</b>
        </nav>
        <div className={styles.steps}>
          <NavButton direction="newer" item={newer} />
          <NavButton direction="older" item={older} />
        </div>
      </header>
      <div className={styles.reading}>
        <ReaderIndex items={list} current={item.key} mine={mine} onMine={onMine} />
        <Reader
          item={item}
          since={sinceSummary(item, feed)}
          onSeeNew={onLeave}
          onSeeNewGames={onSeeNewGames}
        />
        <ReaderContext
          item={item}
          history={game ? feed.gameReleases.filter((release) => release.game === game) : feed.appReleases}
          next={isPost ? feed.gameReleases[0] : older}
          onSearch={onSearch}
        />
      </div>
    </>
  );
}

/**
 * At either end of the list `item` is undefined, and the button stays in place with a text saying
 * so. `aria-disabled` doesn't block clicks, which is why the click handler tests `item` itself.
 */
function NavButton({ direction, item }: { direction: 'newer' | 'older'; item: NewsFeedItem | undefined }) {
  const t = useT();
  const { onRead } = useNewsEnv();
  const names = useItemNames();
  const isNewer = direction === 'newer';
  const label = isNewer ? t('Newer') : t('Older');
  return (
    <Button
      look="quiet"
      className={styles.step}
      title={item && `${label}: ${names.title(item)}`}
      // Not `disabled`: the button that reaches the end keeps the focus.
      aria-disabled={!item || undefined}
      onClick={() => item && onRead(item.key)}
      data-repeated
    >
      {isNewer && <NIcon name="left" />}
      {label}{' '}
      <small className="ellipsis">
        {item ? names.title(item) : isNewer ? t('Nothing newer') : t('The first post')}
      </small>
      {!isNewer && <NIcon name="right" />}
    </Button>
  );
}
