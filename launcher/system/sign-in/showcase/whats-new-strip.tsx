/*
 * Shows the latest releases and posts as buttons, each of which opens its article in a sheet.
 * `useArticles` joins both sources with the games, lets `buildWhatsNew` choose and sort, and adds
 * the words that depend on the language. The strip remembers only the id of the open article and
 * looks the article up on each render, so the sheet follows new data and a change of language.
 */
import { useState } from 'react';
import { useChangelogs, useNews } from '#launcher/data/media.ts';
import type { ShowcaseGame } from '#launcher/data/showcase.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';
import type { Article } from './article-picture.tsx';
import { ArticlePicture } from './article-picture.tsx';
import { ArticleSheet } from './article-sheet.tsx';
import { relativeDay } from './relative-day.ts';
import { buildWhatsNew } from './whats-new.ts';
import styles from './whats-new-strip.module.css';

/**
 * These are keys, not finished texts: `t` comes from a hook and can't be called at module level,
 * so `useArticles` translates them.
 */
const KIND_LABELS = {
  app: textKey('App update'),
  game: textKey('Game update'),
  news: textKey('News'),
};

function useArticles(games: readonly ShowcaseGame[]): Article[] {
  const t = useT();
  const locale = useLocale();
  // A list that is still undefined counts as empty, so one source can show before the other has
  // arrived.
  const { data: news = [] } = useNews();
  const { data: releases = [] } = useChangelogs();
  return buildWhatsNew(news, releases, games).map((item) => ({
    ...item,
    title: item.kind === 'app' ? t('Kelvori app') : item.title,
    when: relativeDay(item.date, locale),
    kindLabel: t(KIND_LABELS[item.kind]),
  }));
}

/** What was released and written lately. Without any of it there is nothing to see. */
export function WhatsNewStrip({ games }: { games: readonly ShowcaseGame[] }) {
  const t = useT();
  const articles = useArticles(games);
  const [openId, setOpenId] = useState<string | null>(null);
  // If the open article drops out of the list, nothing is found and its sheet goes away, although
  // `openId` keeps the old id.
  const open = articles.find(({ id }) => id === openId);
  // This has to stay below the hooks, which React needs in the same order on each render.
  if (!articles.length) return null;
  return (
    <section className={styles.strip} aria-label={t('What’s new')}>
      <h2>{t('What’s new')}</h2>
      <div className={styles.items}>
        {articles.map((article) => (
          <button key={article.id} type="button" aria-haspopup="dialog" onClick={() => setOpenId(article.id)}>
            <ArticlePicture article={article} />
            <span className={styles.text}>
              <span>
                <b className="ellipsis">{article.title}</b>
                {article.version && <i>v{article.version}</i>}
                {!article.version && article.kind === 'news' && <i>{t('News')}</i>}
              </span>
              <span>
                <small className="ellipsis">{article.line}</small>
                <time dateTime={article.date.toISOString()}>{article.when}</time>
              </span>
            </span>
          </button>
        ))}
      </div>
      {open && <ArticleSheet article={open} onClose={() => setOpenId(null)} />}
    </section>
  );
}
