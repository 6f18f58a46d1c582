/*
 * Compares three sortable lists that differ in their `drop` mode (`onto`, `halves` and `beside`),
 * and adds the pager and whole-row samples below the first two. Each column stands for itself,
 * with no shared state.
 */
import { PagerSamples, SortableSample, WholeRowsSample } from '../lists/samples.tsx';
import styles from '../showcase.module.css';

export default function Lists() {
  return (
    <div className={styles.page}>
      <div className={styles.column}>
        <SortableSample title="Dropped onto a row" drop="onto" />
        <PagerSamples />
      </div>
      <div className={styles.column}>
        <SortableSample title="Dropped between rows" drop="halves" />
        <WholeRowsSample />
      </div>
      <div className={styles.column}>
        <SortableSample title="Whole rows as handles, in two blocks" drop="beside" />
      </div>
    </div>
  );
}
