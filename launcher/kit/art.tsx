import { useState } from 'react';
import styles from './art.module.css';
import { cx } from './cx.ts';

/** A game's picture; where there is none, the name's initial on a calm tint. */
export function Art({ name, url, className }: { name: string; url?: string | null; className?: string }) {
  const [failed, setFailed] = useState<string | null>(null);
  return (
    <span className={cx(styles.art, className)} aria-hidden>
      {url && url !== failed ? (
        <img src={url} alt="" onError={() => setFailed(url)} />
      ) : (
        (name.trim()[0]?.toUpperCase() ?? '?')
      )}
    </span>
  );
}
