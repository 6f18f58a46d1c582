import styles from './catalogue.module.css';

export interface LibraryStatus {
  label: string;
  tone: 'quiet' | 'warn' | 'live' | 'ok' | 'new';
}

/** How a game stands, in a word or two. Live, good and warning have a dot; the others only with `dot`. */
export const StatusLabel = ({ label, tone, dot }: LibraryStatus & { dot?: boolean }) => (
  <span className={styles.status} data-tone={tone}>
    {(dot || (tone !== 'quiet' && tone !== 'new')) && <i />}
    {label}
  </span>
);
