import { cx } from '#launcher/kit/cx.ts';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import styles from './brand.module.css';

/** The product mark. */
export const QsMark = ({ className }: { className?: string }) => (
  <span className={cx(styles.mark, className)} aria-hidden>
    <QsIcon name="bolt" />
  </span>
);

export const QsBrand = ({ version }: { version: string | null }) => (
  <div className={styles.brand}>
    <QsMark />
    <strong>Kelvori</strong>
    {version && <small>{version}</small>}
  </div>
);
