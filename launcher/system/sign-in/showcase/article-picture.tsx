import { Art } from '#launcher/kit/art/art.tsx';
import { QsMark } from '#launcher/kit/icons/product-mark.tsx';
import styles from './article-picture.module.css';
import type { WhatsNewItem } from './whats-new.ts';

/** An item in the streamer's language. */
export interface Article extends WhatsNewItem {
  when: string;
  kindLabel: string;
}

export const ArticlePicture = ({ article }: { article: Article }) =>
  article.thumb ? (
    <Art src={article.thumb} name={article.title} className={styles.thumb} />
  ) : (
    <QsMark className={styles.thumb} />
  );
