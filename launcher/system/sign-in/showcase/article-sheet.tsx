import { changeLabel } from '#launcher/features/release-notes/change-label.ts';
import { DialogTitle } from '#launcher/kit/layers/modal-dialog.tsx';
import { CloseButton } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { ReleaseNote } from '#shared/app/content.ts';
import { cx } from '#shared/cx.ts';
import { EntrySheet, EscClose } from '../entry-sheet.tsx';
import type { Article } from './article-picture.tsx';
import { ArticlePicture } from './article-picture.tsx';
import styles from './article-sheet.module.css';

const paragraphsOf = (body: string | null): string[] =>
  (body ?? '')
    .split(/(?:\r?\n){2,}/)
    .map((paragraph) => paragraph.trim())
    .filter(Boolean);

export function ArticleSheet({ article, onClose }: { article: Article; onClose: () => void }) {
  const t = useT();
  const { hero, version, kindLabel, when, title, body, entries, kind } = article;
  return (
    <EntrySheet onClose={onClose}>
      <header className={cx(styles.head, hero && styles.pictured)}>
        {hero && <img src={hero} alt="" draggable={false} />}
        <ArticlePicture article={article} />
        <div>
          <p>
            {version && <i>v{version}</i>}
            {kindLabel} · {when}
          </p>
          <DialogTitle>{title}</DialogTitle>
        </div>
        <CloseButton onClick={onClose} />
      </header>
      <div className={styles.body}>
        {paragraphsOf(body).map((paragraph, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a text's paragraphs never change places.
          <p key={index}>{paragraph}</p>
        ))}
        {entries.length > 0 && (
          <ul>
            {entries.map((entry, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: nor do a release's entries.
              <Entry key={index} {...entry} />
            ))}
          </ul>
        )}
      </div>
      <footer className={styles.foot}>
        {kind !== 'news' && <p>{t('Log in to see what changed in your own games.')}</p>}
        <EscClose onClose={onClose} />
      </footer>
    </EntrySheet>
  );
}

function Entry({ type, text }: ReleaseNote) {
  const t = useT();
  const badge = changeLabel(type, t) || t('Improved');
  return (
    <li>
      <i className={cx(type === 'feature' && styles.feature, type === 'fix' && styles.fix)}>{badge}</i>
      <span>{text}</span>
    </li>
  );
}
