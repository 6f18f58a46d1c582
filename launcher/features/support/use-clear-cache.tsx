import type { ReactNode } from 'react';
import { useState } from 'react';
import { runClearCache } from '#launcher/data/settings.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './clear-cache.module.css';
import { drafts } from './drafts.ts';

/** Clears the cache and reloads. The reload ends every draft, so it asks first when there is one. */
export function useClearCache(): { clear: () => void; isClearing: boolean; question: ReactNode } {
  const t = useT();
  const [unsent, setUnsent] = useState<string>();
  const [isClearing, setClearing] = useState(false);

  function run() {
    setUnsent(undefined);
    setClearing(true);
    void runClearCache();
  }

  return {
    isClearing,
    clear() {
      const text = drafts.anyUnsent();
      if (text) setUnsent(text);
      else run();
    },
    question: unsent && (
      <QgConfirm
        title={t('Clear cache and reload?')}
        cancelLabel={t('Keep writing')}
        confirmLabel={t('Clear cache & reload')}
        onConfirm={run}
        onCancel={() => setUnsent(undefined)}
      >
        {t(
          'The app reloads to download banners and sounds again. Your settings stay, but this unsent text will be lost:',
        )}
        <p className={styles.unsent}>“{unsent}”</p>
      </QgConfirm>
    ),
  };
}
