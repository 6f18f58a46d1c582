/*
 * Draws loading placeholders from spans that assistive technology skips, singly or as a stack of
 * lines.
 */
import styles from './skeleton.module.css';

interface Props {
  /**
   * React takes a number as pixels; a string is used as it stands.
   */
  width?: number | string;
  height?: number | string;
  round?: boolean;
}

/** A loading placeholder in the shape of the content. */
export const Skeleton = ({ width = '100%', height = 14, round }: Props) => (
  <span
    className={styles.skeleton}
    style={{ width, height, borderRadius: round ? '50%' : undefined }}
    aria-hidden
  />
);

const WIDTHS = ['62%', '88%', '40%'];

export const SkeletonLines = ({ lines = 3 }: { lines?: number }) => (
  <span className={styles.lines}>
    {Array.from({ length: lines }, (_, index) => index).map((line) => (
      <Skeleton key={line} width={WIDTHS[line % WIDTHS.length]} />
    ))}
  </span>
);
