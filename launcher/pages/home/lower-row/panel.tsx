/*
 * Gives each block of the lower row the same frame: a labelled section whose header holds the
 * title, an optional count and tools, with the content below.
 */
import type { ReactNode } from 'react';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import styles from '../panel.module.css';

interface Props {
  title: string;
  /**
   * Zero is shown; only undefined leaves the count out.
   */
  count?: number;
  /** The rest of the title's row. */
  tools?: ReactNode;
  children: ReactNode;
}

export const Panel = ({ title, count, tools, children }: Props) => (
  <section className={styles.panel} aria-label={title}>
    <header>
      <div className={styles.title}>
        <h2 className="ellipsis" title={title}>
          {title}
        </h2>
        {count !== undefined && <span>{count}</span>}
      </div>
      {tools}
    </header>
    {children}
  </section>
);

/**
 * The children must be a plain string, because they also serve as the tooltip.
 */
export const PanelLink = ({ onClick, children }: { onClick: () => void; children: string }) => (
  <button type="button" className={styles.link} title={children} onClick={onClick}>
    <span>{children}</span>
    <QlIcon name="chevright" size={15} />
  </button>
);
