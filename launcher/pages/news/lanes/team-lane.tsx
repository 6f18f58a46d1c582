/*
 * Shows the newest team post above the application's release timeline. The two panels have
 * separate feed states, so one can show an error or a skeleton while the other has its content.
 * NewestPost and AppReleases check loading, error and offline first, then an empty list, and only
 * then draw. One fitting pass covers both panels: TeamLane gives fitLaneA the lane element and the
 * functions that word its counts, and the children mark the parts it works on.
 */
import { memo, useId } from 'react';
import { Skeleton, SkeletonLines } from '#launcher/kit/skeleton.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { FeedState, PostItem, ReleaseItem } from '../feed/feed.ts';
import { markdownToPlain } from '../feed/notes.ts';
import { fitLaneA } from '../fit/fit-lanes.ts';
import { MOST_ROWS, mark } from '../fit/marks.ts';
import { useFitted } from '../fit/use-fitted.ts';
import { AppLine } from '../parts/app-line.tsx';
import { ArtBox, GameIcon } from '../parts/art.tsx';
import { TextLink } from '../parts/controls.tsx';
import { useNewsEnv } from '../parts/env.ts';
import { NIcon } from '../parts/icons.ts';
import { LaneState, SkeletonEntries } from '../parts/states.tsx';
import panel from '../parts/surfaces.module.css';
import { Entries, Meta, NewMark, Paragraphs } from '../parts/text.tsx';
import { Timeline, VersionRow } from '../parts/timeline.tsx';
import styles from './lanes.module.css';

const MOST_TIMELINE_LINES = 60;
/**
 * One inner array for each placeholder release, one width for each entry line. The lengths 3, 1
 * and 2 serve as React keys, so they must differ, and SkeletonEntries uses the widths as keys, so
 * none may repeat within a release.
 */
const SKELETON_RELEASES = [['70%', '52%', '71%'], ['70%'], ['70%', '52%']];

interface Props {
  postsState: FeedState;
  /**
   * Taken in the order given: the first post is the one shown, and its picture fills the band
   * above it.
   */
  posts: readonly PostItem[];
  releasesState: FeedState;
  appReleases: readonly ReleaseItem[];
}

/** The releases that a very tall window could show, each with its version row and its entries. */
function couldFit(releases: readonly ReleaseItem[]): ReleaseItem[] {
  // Lines used by the releases before the current one. With 29, 39 and 5 entries the sum is 0,
  // then 30, then 70: the first two releases are kept and the third is dropped. As the sum only
  // grows, the result is an unbroken run from the start.
  let lines = 0;
  return releases.filter(({ entries }) => {
    // Read before this release is added, so the one that crosses the limit is kept whole, and the
    // first is kept however long it is.
    const hasRoom = lines < MOST_TIMELINE_LINES;
    lines += 1 + entries.length;
    return hasRoom;
  });
}

/** The newest post above the application's releases. Memoised, so that paging the board doesn't fit it again. */
export const TeamLane = memo(function TeamLane({ postsState, posts, releasesState, appReleases }: Props) {
  // memo compares props by identity, so it helps only while the caller passes the same posts and
  // appReleases arrays. Building them anew in each render would run the fitting each time.
  const t = useT();
  const titleId = useId();
  // An inline pass is fine here: the layout effect in useFitted has no dependency list and so runs
  // the pass of the current render, with its current t.
  const { ref } = useFitted((lane) =>
    fitLaneA(lane, {
      moreChanges: (count) => tCount(count, '+{count} more change', '+{count} more changes'),
      older: (count) => tCount(count, '{count} older release', '{count} older releases'),
      allShown: (count) => t('All {count} shown', { count }),
    }),
  );
  return (
    <section ref={ref} className={styles.team} aria-label={t('From the team and the app')}>
      <article className={cx(panel.panel, styles.news)}>
        <div className={styles.band}>
          <ArtBox imageUrl={posts[0]?.imageUrl} posters={5} className={styles.bandArt} />
          <GameIcon game={null} />
          <p>
            <small>{t('From the team')}</small>
            <b>{t('Kelvori news')}</b>
          </p>
        </div>
        <NewestPost state={postsState} posts={posts} />
      </article>
      <section className={cx(panel.panel, styles.app)} aria-labelledby={titleId}>
        <header className={panel.source}>
          <GameIcon game={null} />
          <div>
            <h2 id={titleId}>{t('Kelvori app')}</h2>
            {releasesState === 'loading' ? <Skeleton width={170} height={13} /> : <AppLine />}
          </div>
        </header>
        <AppReleases state={releasesState} releases={appReleases} />
      </section>
    </section>
  );
});

function NewestPost({ state, posts }: { state: FeedState; posts: readonly PostItem[] }) {
  const t = useT();
  const { dates, onRead } = useNewsEnv();
  // Both are undefined for an empty list. The second post matters only to the footer, where it
  // brings the position and the link that opens it in the reader.
  const [post, second] = posts;
  // The state is checked before the posts, so posts that are already known stay hidden while it
  // says loading, error or offline.
  if (state === 'loading') {
    return (
      <div className={styles.skeleton}>
        <Skeleton width={120} />
        <Skeleton width="88%" height={20} />
        <SkeletonLines lines={4} />
      </div>
    );
  }
  if (state === 'error')
    return (
      <LaneState icon="alert" title={t("Couldn't load news")} text={t('Something went wrong on our side.')} />
    );
  if (state === 'offline')
    return (
      <LaneState icon="wifi" title={t("You're offline")} text={t("News loads when you're back online.")} />
    );
  if (!post)
    return (
      <LaneState
        icon="mega"
        title={t('No news yet.')}
        text={t('Posts from the Kelvori team show up here.')}
      />
    );
  return (
    <>
      <header>
        <Meta>
          <span className={panel.kind}>
            <NIcon name="mega" size={14} />
            {t('News')}
          </span>
          {dates.day(post.time)}
          <NewMark of={post} />
        </Meta>
        <h2 title={post.title}>{post.title}</h2>
      </header>
      <div className={styles.postText} {...mark('post-text')}>
        <Paragraphs texts={post.paragraphs} />
      </div>
      <footer className={panel.foot}>
        <TextLink icon="arrow" onClick={() => onRead(post.key)}>
          {t('Read post')}
        </TextLink>
        {second && (
          <>
            <small className={styles.position}>
              <span>{t('1 of {count}', { count: posts.length })}</span>
            </small>
            <TextLink onClick={() => onRead(second.key)}>{t('All posts')}</TextLink>
          </>
        )}
      </footer>
    </>
  );
}

function AppReleases({ state, releases }: { state: FeedState; releases: readonly ReleaseItem[] }) {
  const t = useT();
  const { onRead } = useNewsEnv();
  // Decides between the empty message and the timeline, and is the release that the footer link
  // opens.
  const [newest] = releases;
  if (state === 'loading') {
    return (
      <div className={styles.skeleton} aria-hidden>
        {SKELETON_RELEASES.map((widths) => (
          <div key={widths.length}>
            <Skeleton width={112} height={16} />
            <SkeletonEntries widths={widths} />
          </div>
        ))}
      </div>
    );
  }
  if (state === 'error') {
    const text = t('Your app still works. Try again in a moment.');
    return <LaneState icon="alert" title={t("Couldn't load app releases")} text={text} />;
  }
  if (state === 'offline') {
    const text = t("Release notes load when you're back online.");
    return <LaneState icon="wifi" title={t("You're offline")} text={text} />;
  }
  if (!newest) {
    const text = t('Release notes for the app show up here.');
    return <LaneState icon="inbox" title={t('No changelog entries yet.')} text={text} />;
  }
  // data-total holds the number of all releases, as couldFit may render fewer. A release without
  // entries shows its body as one plain line, or just its version row if it has no body either.
  // The timeline-count element gets no children here, so React has no text of its own to put back
  // over what a fitting pass writes there.
  return (
    <>
      <Timeline className={styles.timeline} {...mark('timeline')} data-total={releases.length}>
        {couldFit(releases).map((release) => (
          <li key={release.key}>
            <VersionRow release={release} />
            {release.entries.length > 0 && <Entries entries={release.entries} limit={MOST_ROWS} />}
            {!release.entries.length && release.body && (
              <p className="ellipsis">{markdownToPlain(release.body)}</p>
            )}
          </li>
        ))}
      </Timeline>
      <footer className={panel.foot}>
        <small {...mark('timeline-count')} />
        <TextLink onClick={() => onRead(newest.key)}>{t('All app releases')}</TextLink>
      </footer>
    </>
  );
}
