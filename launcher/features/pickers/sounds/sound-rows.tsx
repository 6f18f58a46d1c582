import type { ComponentProps } from 'react';
import styles from './sound-rows.module.css';

/** A list of `SoundRow`. Given a height, it scrolls by whole rows. */
export const SoundRows = (props: Omit<ComponentProps<'ul'>, 'className'>) => (
  <ul className={styles.rows} {...props} />
);
