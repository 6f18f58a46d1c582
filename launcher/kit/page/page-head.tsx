import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { useT } from '../text.ts';
import { BackButton } from './back-button.tsx';
import styles from './page-head.module.css';

interface Props {
  title: string;
  /** A choice among sister pages. It stands in for the title, which screen readers still get. */
  switcher?: ReactNode;
  /** The trail to a part of the page, with that part's own heading. It replaces the title. */
  crumbs?: ReactNode;
  /** Beside the title. */
  lede?: ReactNode;
  /** The way back to the home page. */
  onBack?: () => void;
  /** Where `onBack` leads to another page than that. */
  backTo?: { label: ReactNode; title: string };
  className?: string;
  /** Shown at the end of the row. */
  children?: ReactNode;
}

/** The one-line head of a page that fills the window. */
export function PageHead({ title, switcher, crumbs, lede, onBack, backTo, className, children }: Props) {
  const t = useT();
  return (
    <header className={cx(styles.head, className)}>
      {onBack && (
        <BackButton title={backTo?.title ?? t('Back')} onClick={onBack}>
          {backTo?.label ?? t('Play')}
        </BackButton>
      )}
      {crumbs ?? <h1 className={switcher ? 'visually-hidden' : undefined}>{title}</h1>}
      {switcher && <span>{switcher}</span>}
      {lede && <p className="two-lines">{lede}</p>}
      {children && <div>{children}</div>}
    </header>
  );
}
