/*
 * Draws the preview beside the new ticket form, together with the status legend and a tip on where
 * replies show up. It keeps no state and follows the draft it is given, so each edit shows at
 * once. Title and body are trimmed here, and a blank one is replaced by placeholder words and
 * marked for styling.
 */
import type { NewTicketDraft } from '#launcher/features/support/drafts.ts';
import { SupIcon } from '#launcher/kit/icons/support-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { Legend } from '../status.tsx';
import styles from './side-column.module.css';

/** The draft as the team will see it, and what follows. */
export function SideColumn({ draft: { title, body, images } }: { draft: NewTicketDraft }) {
  const t = useT();
  // One picture stands for them all: with 3 images the first is shown with "+2". If it has no
  // thumbnail, a line of text takes its place, and with no images neither appears.
  const [first] = images;
  return (
    <div className={styles.side}>
      <div className={styles.card}>
        <h3>{t('How the team sees it')}</h3>
        <small>{t('Preview · not sent yet')}</small>
        <p className={styles.bubble}>
          <b data-empty={!title.trim()}>{title.trim() || t('Your title')}</b>{' '}
          <span data-empty={!body.trim()}>{body.trim() || t('What happened')}</span>
        </p>
        {first?.thumbnail ? (
          <span className={styles.picture}>
            <img src={first.thumbnail} alt="" draggable={false} />
            {images.length > 1 && <b>+{images.length - 1}</b>}
          </span>
        ) : (
          first && (
            <small className={styles.follow}>
              <SupIcon name="image" />
              {t('Screenshots follow')}
            </small>
          )
        )}
      </div>
      <div className={styles.card}>
        <h3>{t('What happens next')}</h3>
        <Legend variant="legend" />
      </div>
      <p className={styles.tip}>
        <SupIcon name="bell" />
        <span>
          <b>{t("You'll see when they reply")}</b>{' '}
          {t('A number on your profile button, top right, and on the ticket.')}
        </span>
      </p>
    </div>
  );
}
