import type { ReactNode } from 'react';
import { IconButton } from '../button.tsx';
import type { QlIconName } from '../icons/launcher-icons.tsx';
import { QlIcon } from '../icons/launcher-icons.tsx';
import { EmptyState } from '../panel-states.tsx';
import { useT } from '../text.ts';
import styles from './page.module.css';

interface PageProps {
  title: string;
  /** Omitted on the top bar's own pages. */
  onBack?: () => void;
  /** Shown at the end of the title row. */
  actions?: ReactNode;
  children: ReactNode;
}

/** The page frame: title, back button and content. */
export function Page({ title, onBack, actions, children }: PageProps) {
  const t = useT();
  return (
    <div className={styles.page}>
      <header>
        {onBack && (
          <IconButton label={t('Back')} look="quiet" onClick={onBack}>
            <QlIcon name="chevleft" />
          </IconButton>
        )}
        <h1 className="ellipsis" title={title}>
          {title}
        </h1>
        {actions && <div>{actions}</div>}
      </header>
      {children}
    </div>
  );
}

/** A page that has nothing to show yet. */
export function EmptyPage({ icon, ...page }: Omit<PageProps, 'children'> & { icon: QlIconName }) {
  const t = useT();
  return (
    <Page {...page}>
      <div className={styles.empty}>
        <EmptyState icon={<QlIcon name={icon} />} title={t('Nothing here yet')}>
          {t('This page comes with one of the next updates.')}
        </EmptyState>
      </div>
    </Page>
  );
}
