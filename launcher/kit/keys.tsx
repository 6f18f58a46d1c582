import { Fragment } from 'react';
import styles from './keys.module.css';

/** A key chord, shown as key caps. */
export const Keys = ({ keys }: { keys: readonly string[] }) => (
  <span className={styles.keys}>
    {keys.map((key, index) => (
      <Fragment key={key}>
        {index > 0 && <i>+</i>}
        <kbd>{key}</kbd>
      </Fragment>
    ))}
  </span>
);
