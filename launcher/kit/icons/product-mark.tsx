import { cx } from '#shared/cx.ts';
import styles from './product-mark.module.css';
import { QsIcon } from './screen-icons.tsx';

/** The product mark. */
export const QsMark = ({ className }: { className?: string }) => (
  <span className={cx(styles.mark, className)} aria-hidden>
    <QsIcon name="bolt" />
  </span>
);
