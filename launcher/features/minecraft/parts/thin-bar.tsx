import styles from './thin-bar.module.css';

/** Decorative: the text beside it has the figure. */
export const ThinBar = ({ percent }: { percent: number }) => (
  <div className={styles.bar} aria-hidden>
    <i className={percent === 100 ? styles.full : undefined} style={{ width: `${percent}%` }} />
  </div>
);
