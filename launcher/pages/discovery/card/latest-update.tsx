/*
 * Shows a game's first listed release in its card, with its version, its day and up to three
 * changes. When no change has text, a preview of the release's body takes their place. The link
 * below opens a modal that gets the whole release list, so the card and the history draw on the
 * same data.
 */
import { useState } from 'react';
import { useChangelogs } from '#launcher/data/media.ts';
import catalogue from '#launcher/features/catalogue/catalogue.module.css';
import { ChangeBadge } from '#launcher/features/release-notes/change-badge.tsx';
import { changeLabel } from '#launcher/features/release-notes/change-label.ts';
import { ChangelogModal } from '#launcher/features/release-notes/changelog-modal.tsx';
import { releasesOf } from '#launcher/features/release-notes/release.ts';
import { Button } from '#launcher/kit/button.tsx';
import { parseDay } from '#launcher/kit/format.ts';
import { keyed } from '#launcher/kit/lists/keyed.ts';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { bodyPreview } from './body-preview.ts';
import styles from './game-card.module.css';

const SHOWN_ENTRIES = 3;

export function LatestUpdate({ gameId }: { gameId: string }) {
  const t = useT();
  const locale = useLocale();
  const [isHistoryOpen, setIsHistoryOpen] = useState(false);
  // While there is no changelog data the list is empty, and the whole block stays out of the card.
  const releases = releasesOf(useChangelogs().data ?? [], gameId);
  const [latest] = releases;
  // This return has to stay below the hooks, which React needs in the same order on every render.
  if (!latest) return null;
  // The date is shown for values above 0, which also keeps NaN from reaching toISOString, where it
  // would throw.
  const day = parseDay(latest.date);
  // Blank entries go before the cut, so they take none of the places: of a blank, A, B, C and D,
  // the card shows A, B and C.
  const entries = latest.entries.filter(({ text }) => text.trim()).slice(0, SHOWN_ENTRIES);
  const preview = bodyPreview(latest.body);
  return (
    <div className={styles.update}>
      <header>
        <h2 className={catalogue.caption}>{t('Latest update')}</h2>
        <span>v{latest.version}</span>
        {day > 0 && (
          <time dateTime={new Date(day).toISOString()}>
            {new Date(day).toLocaleDateString(locale, { day: 'numeric', month: 'short', year: 'numeric' })}
          </time>
        )}
      </header>
      {entries.length > 0 ? (
        <ul>
          {keyed(entries, ({ text }) => text).map(({ key, item: { type, text } }) => {
            // A type without a label gets its text with no badge.
            const label = changeLabel(type, t);
            return (
              <li key={key}>
                {label && <ChangeBadge type={type}>{label}</ChangeBadge>}
                <span className="ellipsis" title={text}>
                  {text}
                </span>
              </li>
            );
          })}
        </ul>
      ) : (
        preview && <p className={styles.preview}>{preview}</p>
      )}
      <Button look="link" onClick={() => setIsHistoryOpen(true)}>
        {t('View update history')} <span aria-hidden>→</span>
      </Button>
      {isHistoryOpen && (
        <ChangelogModal
          releases={releases}
          title={t('Update history')}
          onClose={() => setIsHistoryOpen(false)}
        />
      )}
    </div>
  );
}
