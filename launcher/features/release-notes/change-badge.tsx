import styles from './change-badge.module.css';

interface Props {
  type: string;
  hint?: string;
  children: string;
}

/** What kind of change an entry of a release is. Without a word it only keeps its place. */
export const ChangeBadge = ({ type, hint, children }: Props) => (
  <small className={styles.badge} data-type={type} title={hint}>
    {children}
  </small>
);
