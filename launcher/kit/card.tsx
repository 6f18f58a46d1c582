import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './card.module.css';

interface CardProps {
  title?: ReactNode;
  count?: ReactNode;
  /** Shown at the end of the title row. */
  action?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** The surface on which a page's content lies. */
export const Card = ({ title, count, action, className, children }: CardProps) => (
  <section className={cx(styles.card, className)}>
    {(title || action) && (
      <header>
        <h3 className="ellipsis">{title}</h3>
        {count !== undefined && <span>{count}</span>}
        {action && <div>{action}</div>}
      </header>
    )}
    {children}
  </section>
);

interface RowProps {
  /** A picture or an icon. */
  lead?: ReactNode;
  title: string;
  detail?: ReactNode;
  selected?: boolean;
  /** Actions, at the end of the row. */
  children?: ReactNode;
}

/** A list item. A long title is truncated, and shown in full as a tooltip. */
export const Row = ({ lead, title, detail, selected, children }: RowProps) => (
  <div className={cx(styles.row, selected && styles.selected)}>
    {lead}
    <div className={styles.text}>
      <strong className="ellipsis" title={title}>
        {title}
      </strong>
      {detail && (
        <small className="ellipsis" title={typeof detail === 'string' ? detail : undefined}>
          {detail}
        </small>
      )}
    </div>
    {children}
  </div>
);
