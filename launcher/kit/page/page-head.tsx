import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { Button } from '../button.tsx';
import { QlIcon } from '../icons/launcher-icons.tsx';
import { useT } from '../text.ts';
import styles from './page-head.module.css';

interface Props {
  title: string;
  /** A choice among sister pages. It stands in for the title, which screen readers still get. */
  switcher?: ReactNode;
  /** Beside the title, on one line. */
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
export function PageHead({ title, switcher, lede, onBack, backTo, className, children }: Props) {
  const t = useT();
  return (
    <header className={cx(styles.head, className)}>
      {onBack && (
        <Button
          look="quiet"
          size="small"
          title={backTo?.title ?? t('Back')}
          icon={<QlIcon name="chevleft" />}
          onClick={onBack}
        >
          {backTo?.label ?? t('Play')}
        </Button>
      )}
      <h1 className={switcher ? 'visually-hidden' : undefined}>{title}</h1>
      {switcher && <span>{switcher}</span>}
      {lede && <p className="ellipsis">{lede}</p>}
      {children && <div>{children}</div>}
    </header>
  );
}
