import { useState } from 'react';
import { cx } from '#shared/cx.ts';
import { initial } from './game-art.ts';
import styles from './viewer-avatar.module.css';

interface Props {
  name: string;
  src?: string | null;
  className?: string;
}

/** A person's picture, with their initial while it loads or if it fails. */
export function ViewerAvatar({ name, src, className }: Props) {
  const [loaded, setLoaded] = useState<string | null>(null);
  return (
    <span className={cx(styles.avatar, className)} data-initial={initial(name)} aria-hidden>
      {src && (
        <img
          key={src}
          src={src}
          alt=""
          draggable={false}
          hidden={loaded !== src}
          onLoad={() => setLoaded(src)}
        />
      )}
    </span>
  );
}
