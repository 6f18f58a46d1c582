import { cx } from '#shared/cx.ts';
import { Art } from './art.tsx';
import styles from './poster.module.css';

interface Props {
  name: string;
  src?: string | null;
  /** The one of several that counts now. */
  selected?: boolean;
}

/** A game's tall picture with its name. Goes inside the button that opens the game. */
export const Poster = ({ name, src, selected }: Props) => (
  <span className={cx(styles.poster, selected && styles.selected)} title={name}>
    <Art src={src} name={name} className={styles.art} />
    <strong>{name}</strong>
  </span>
);
