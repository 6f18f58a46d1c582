/*
 * Renders the open news item: a hero with its art and title, then a body that depends on whether
 * it is a post or a release. Reader makes that choice and keys the body by the item, while the
 * hero stays mounted and just gets new props. A post scrolls its paragraphs; a release asks
 * notesLayout whether its notes scroll in a box or are split into pages. Both bodies end in the
 * same footer, where a paged release also puts its page buttons.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { Markdown } from '#launcher/kit/markdown/markdown.tsx';
import { DISCORD_HOST, DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { textKey } from '#shared/text-key.ts';
import type { NewsFeedItem, PostItem, ReleaseItem } from '../feed/feed.ts';
import { gameOf } from '../feed/feed.ts';
import { ArtBox, GameIcon } from '../parts/art.tsx';
import { GameAction, OwnStatus } from '../parts/controls.tsx';
import { useItemNames, useNewsEnv } from '../parts/env.ts';
import { NIcon } from '../parts/icons.ts';
import panel from '../parts/surfaces.module.css';
import { Entries, Hl, Meta, Paragraphs } from '../parts/text.tsx';
import { notesLayout } from './notes-layout.ts';
import styles from './reader.module.css';
import type { SinceSummary } from './since.ts';
import { SinceStrip } from './since-strip.tsx';
import { useNotesHighlight } from './use-notes-highlight.ts';
import { usePages } from './use-pages.ts';

/**
 * Labels are marked as text keys here and translated in Hero, since t exists only inside a
 * component.
 */
const KINDS = {
  post: { icon: 'mega', label: textKey('News') },
  game: { icon: 'game', label: textKey('Game update') },
  app: { icon: 'bolt', label: textKey('App update') },
} as const;

/**
 * The item type is a parameter so that each body gets its own kind of item, after Reader has
 * narrowed the union.
 */
interface Props<Item = NewsFeedItem> {
  item: Item;
  since: SinceSummary;
  onSeeNew: () => void;
  onSeeNewGames: () => void;
}

/** The open item. Its body is keyed, so that the next item starts at its first page and its first line. */
export function Reader({ item, ...rest }: Props) {
  // The selector names the release's intro and notes. Post paragraphs and the "In this update"
  // list have neither class, so an element that needs the highlight must carry one of the two.
  // Both layouts of the notes therefore keep the notes class.
  const ref = useNotesHighlight(`.${styles.intro}, .${styles.notes}`);
  return (
    <article ref={ref} className={cx(panel.panel, styles.reader)}>
      <Hero item={item} />
      {item.kind === 'post' ? (
        <PostBody key={item.key} item={item} {...rest} />
      ) : (
        <ReleaseBody key={item.key} item={item} {...rest} />
      )}
    </article>
  );
}

function Hero({ item }: Pick<Props, 'item'>) {
  const t = useT();
  const { dates, access, onOpenGame } = useNewsEnv();
  const names = useItemNames();
  const game = gameOf(item);
  const isPost = item.kind === 'post';
  // A post is tested first, so it keeps the "News" label even if it has a game. A release without
  // a game belongs to the app.
  const kind = KINDS[isPost ? 'post' : game ? 'game' : 'app'];
  const when = { date: dates.day(item.time), ago: dates.ago(item.time) };
  // Built for undated items too, but used only when time is not 0. An undated post then names the
  // team alone, and an undated release leaves the place empty.
  const dateLine = isPost ? t('{date} · {ago} · From the Kelvori team', when) : t('{date} · {ago}', when);
  return (
    <header className={styles.hero}>
      <ArtBox
        game={game}
        imageUrl={isPost ? item.imageUrl : undefined}
        posters={9}
        className={styles.heroArt}
      />
      {game && (
        <div className={styles.heroActions}>
          {access(game).kind === 'owned' ? (
            <OwnStatus game={game} long />
          ) : (
            <GameAction game={game} size="sm" />
          )}
          <Button size="small" onClick={() => onOpenGame(game)}>
            {t('Open game page')}
          </Button>
        </div>
      )}
      <GameIcon game={game} />
      <div className={styles.heading}>
        <Meta>
          <span className={panel.kind}>
            <NIcon name={kind.icon} size={14} />
            {t(kind.label)}
          </span>
          <span className={styles.date}>{item.time ? dateLine : isPost && t('From the Kelvori team')}</span>
        </Meta>
        <h1>
          <Hl text={names.name(item)} />{' '}
          {!isPost && (
            <small>
              <Hl text={`v${item.version}`} />
            </small>
          )}
        </h1>
      </div>
    </header>
  );
}

function ScrollBox({
  label,
  className,
  children,
}: {
  /**
   * Names the region for screen readers, which matters because the box can take the focus.
   */
  label: string;
  className?: string;
  children: ReactNode;
}) {
  // State instead of a ref object, so that useScrollCut runs again with the element once it is
  // mounted; on the first render it gets null.
  const [box, setBox] = useState<HTMLElement | null>(null);
  useScrollCut(box);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <section ref={setBox} className={cx(styles.scroller, className)} aria-label={label} tabIndex={0}>
      {children}
    </section>
  );
}

/**
 * The game icon gets null because the source is the team, even under an update of a game.
 */
const Footer = ({ source, children }: { source: string; children?: ReactNode }) => (
  <footer className={styles.footer}>
    <Meta>
      <GameIcon game={null} />
      <span className="ellipsis">{source}</span>
    </Meta>
    {children}
  </footer>
);

/** An undated item's source line ends before the dot. */
const withoutDate = (source: string) => source.replace(/\s*·[^·]*$/, '');

function PostBody({ item, since, onSeeNew, onSeeNewGames }: Props<PostItem>) {
  const t = useT();
  const { dates } = useNewsEnv();
  // The date must stay last, after the dot, in every translation: withoutDate cuts from the last
  // dot to the end. "Posted by the Kelvori team · 9 May" becomes "Posted by the Kelvori team",
  // while a date placed before the dot would survive for an undated post.
  const source = t('Posted by the Kelvori team · {date}', { date: dates.day(item.time) });
  return (
    <>
      <div className={styles.post}>
        <ScrollBox label={item.title} className={styles.paragraphs}>
          <Paragraphs texts={item.paragraphs} />
        </ScrollBox>
        <div className={styles.postActions}>
          <a href={DISCORD_URL} target="_blank" rel="noreferrer">
            <NIcon name="discord" size={20} />
            <b>{t('Join our Discord')}</b>
            <small className="ellipsis">
              {DISCORD_HOST} <NIcon name="ext" size={12} />
            </small>
          </a>
          <button type="button" onClick={onSeeNewGames}>
            <NIcon name="game" size={20} />
            <b>{t('See new games')}</b>
            <small className="ellipsis">
              {t('{count} added since this post', { count: since.newGames.length })}
            </small>
          </button>
        </div>
      </div>
      <SinceStrip caption={t('Since this post')} {...since} onSeeNew={onSeeNew} />
      <Footer source={item.time ? source : withoutDate(source)} />
    </>
  );
}

function ReleaseBody({ item, since, onSeeNew }: Props<ReleaseItem>) {
  const t = useT();
  const { dates } = useNewsEnv();
  const names = useItemNames();
  // The ref goes on the columns, which exist only when the notes are paged. Offset shifts them
  // sideways to the current page. Reveal gets each element that takes the focus inside the
  // viewport, because the Tab key can reach a link in a column that is out of view.
  const { ref, page, pages, offset, setPage, reveal } = usePages();
  const { body, entries, published } = item;
  // Heading and intro are split off and stand above the notes, so only rest is paged or scrolled,
  // and the opening stays in view on every page.
  const { heading, intro, rest, isPaged } = notesLayout(item);
  // Without a body the entries stand in for the notes. The "In this update" box therefore needs
  // both a body and entries, or the same entries would appear twice.
  const notes = body ? <Markdown text={rest} /> : <Entries entries={entries} />;
  const source = t('Release notes from the Kelvori team · published {date}', { date: dates.day(published) });
  // Pages count from 0, so with three pages the last is 2 and the footer reads "3 / 3". There the
  // forward button turns into the way back to page 0.
  const isLast = page === pages - 1;
  // Paged notes take the place of both the scroll box and the since strip. Unpaged ones keep the
  // strip, even when there is neither a body nor an entry and a short line says so.
  return (
    <>
      {body && entries.length > 0 && (
        <div className={styles.changes}>
          <h2 className={panel.caption}>{t('In this update')}</h2>
          <ScrollBox label={t('In this update')}>
            <Entries entries={entries} />
          </ScrollBox>
        </div>
      )}
      {(heading || intro) && (
        <div className={styles.intro}>
          {heading && <h2>{heading}</h2>}
          {intro && <Markdown text={intro} />}
        </div>
      )}
      {isPaged && (
        <div className={styles.viewport} onFocusCapture={({ target }) => reveal(target)}>
          <div ref={ref} className={cx(styles.notes, styles.columns)} style={{ translate: -offset }}>
            {notes}
          </div>
        </div>
      )}
      {!isPaged && (
        <>
          {body || entries.length ? (
            <ScrollBox label={names.title(item)} className={styles.notes}>
              {notes}
            </ScrollBox>
          ) : (
            <p className={styles.none}>{t('No notes for this release.')}</p>
          )}
          <SinceStrip caption={t('Since this update')} {...since} onSeeNew={onSeeNew} />
        </>
      )}
      <Footer source={published ? source : withoutDate(source)}>
        {pages > 1 && (
          <div className={styles.pages}>
            {page > 0 && (
              <IconButton
                label={t('Previous page')}
                title={t('Previous page (←)')}
                look="quiet"
                size="small"
                onClick={() => setPage(page - 1)}
              >
                <NIcon name="left" />
              </IconButton>
            )}
            <span aria-live="polite">{`${page + 1} / ${pages}`}</span>
            <Button
              size="small"
              title={isLast ? undefined : t('Next page (→)')}
              onClick={() => setPage(isLast ? 0 : page + 1)}
            >
              {isLast ? t('Back to page 1') : t('Next page')}
              <NIcon name={isLast ? 'refresh' : 'arrow'} />
            </Button>
          </div>
        )}
      </Footer>
    </>
  );
}
