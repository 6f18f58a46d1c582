import styles from './change-badge.module.css';

/** What kind of change an entry of a release is. Without a word it only keeps its place. */
export const ChangeBadge = ({ type, children }: { type: string; children: string }) => (
  <small className={styles.badge} data-type={type}>
    {children}
  </small>
);
