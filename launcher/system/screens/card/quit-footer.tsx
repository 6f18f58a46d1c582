import type { ReactNode } from 'react';
import { api } from '#launcher/data/api.ts';
import type { LiveSnapshot } from '#launcher/data/live-snapshot.ts';
import { isLiveOn } from '#launcher/data/live-snapshot.ts';
import { sendUnsaved, unsaved } from '#launcher/data/saving/lanes.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { useT } from '#launcher/kit/text.ts';
import styles from './quit-footer.module.css';

export function QuitButton() {
  const t = useT();
  const quit = () => {
    try {
      sendUnsaved();
      api.quitApp();
    } catch {
      // The window's own button is still there.
    }
  };
  return (
    <Button look="ghost" size="small" icon={<QsIcon name="power" />} onClick={quit}>
      {t('Quit')}
    </Button>
  );
}

/** `why`: whether quitting does any harm. Stays in sight however long the card is. */
export const QuitFooter = ({ why, children }: { why: string; children?: ReactNode }) => (
  <footer className={styles.footer}>
    <QuitButton />
    <p>{why}</p>
    {children}
  </footer>
);

/** For screens that lose nothing themselves when the application closes. */
export function SavedQuitFooter({ live }: { live: LiveSnapshot }) {
  const t = useT();
  const hasUnsaved = useObservable(unsaved).size > 0;
  const quiet = hasUnsaved
    ? t('Keep Kelvori open: your unsaved changes wait.')
    : t('It’s fine to close the app. Your setup is saved.');
  return (
    <QuitFooter why={isLiveOn(live) ? t('Quitting ends your LIVE connection and stops gifts.') : quiet} />
  );
}
