import styles from './play-progress.module.css';

/** Runs along the foot of a positioned parent. `part` goes from 0 to 1. */
export const PlayProgress = ({ part }: { part: number }) => (
  <i className={styles.progress} style={{ scale: `${part} 1` }} />
);
