import type { ReactNode } from 'react';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import styles from '../panel.module.css';

interface Props {
  title: string;
  count?: number;
  /** The rest of the title's row. */
  tools?: ReactNode;
  children: ReactNode;
}

export const Panel = ({ title, count, tools, children }: Props) => (
  <section className={styles.panel} aria-label={title}>
    <header>
      <h2>{title}</h2>
      {count !== undefined && <span className={styles.count}>{count}</span>}
      {tools}
    </header>
    {children}
  </section>
);

export const PanelLink = ({ onClick, children }: { onClick: () => void; children: ReactNode }) => (
  <button type="button" className={styles.link} onClick={onClick}>
    {children}
    <QlIcon name="chevright" size={15} />
  </button>
);
