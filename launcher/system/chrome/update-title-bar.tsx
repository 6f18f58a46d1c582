import { useAutoUpdateStatus } from '#launcher/data/system.ts';
import { useMarkRoot } from '#launcher/kit/root-class.ts';
import { useT } from '#launcher/kit/text.ts';
import { FloatingUpdateNotice } from './notices/notice-rail-view.tsx';
import { useNoticeState } from './notices/notice-store.ts';
import styles from './update-title-bar.module.css';

/** The strip of the older look. While there is no top bar, it also carries the update's notice. */
export function UpdateTitleBar() {
  const t = useT();
  const isChecking = useAutoUpdateStatus().data?.state === 'checking';
  const { bars } = useNoticeState();
  useMarkRoot('ql-chrome');
  return (
    <>
      <div className={styles.strip}>
        Kelvori
        {isChecking && (
          <i role="img" title={t('Checking for updates…')} aria-label={t('Checking for updates…')} />
        )}
      </div>
      {bars === 0 && <FloatingUpdateNotice />}
    </>
  );
}
