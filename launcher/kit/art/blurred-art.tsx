import { cx } from '#shared/cx.ts';
import { retryImageOnce } from './art.tsx';
import styles from './blurred-art.module.css';

/**
 * A picture's colours, filling the positioned parent. A small copy is blurred and then enlarged, which costs a fraction
 * of a blur at full size. `--blur` is the radius before the eightfold enlargement, `--light` the brightness.
 */
export const BlurredArt = ({ src, className }: { src: string; className?: string }) => (
  <span className={cx(styles.blurred, className)} aria-hidden>
    <img
      key={src}
      src={src}
      alt=""
      draggable={false}
      onError={({ currentTarget }) => {
        currentTarget.hidden = Boolean(currentTarget.dataset.cbRetried);
        retryImageOnce(currentTarget);
      }}
    />
  </span>
);
