import type { ReactNode } from 'react';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { PageHead } from '#launcher/kit/page/page-head.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './overlays.module.css';
import { Tag } from './parts.tsx';

interface Props {
  backdrop?: string | null;
  /** At the end of the title's row. */
  status?: ReactNode;
  children: ReactNode;
}

export function PageFrame({ backdrop, status, children }: Props) {
  const t = useT();
  return (
    <div className={styles.page} data-fills-window>
      {backdrop && <Backdrop src={backdrop} />}
      <PageHead
        className={styles.head}
        title={t('Overlays')}
        lede={
          <>
            <Tag icon="wand" title={t("We're rebuilding overlays one type at a time")}>
              {t('Work in progress')}
            </Tag>
            <span className={styles.lede}>
              {t(
                'Each overlay has its own link. Add it once to OBS or TikTok LIVE Studio, then change it here any time.',
              )}
            </span>
          </>
        }
      >
        {status}
      </PageHead>
      {children}
    </div>
  );
}
