/*
 * Shows a picture by its address and falls back to an initial when there is no address or the
 * picture has failed twice. The first error reloads the same element under a changed address, and
 * the second stores the failed address in state.
 */
import { useState } from 'react';
import { cx } from '#shared/cx.ts';
import { initialOf } from '#shared/text.ts';
import styles from './art.module.css';
import { cacheBust } from './cache-bust.ts';

/** Retries past the cache, which may hold a broken response. */
export function retryImageOnce(image: HTMLImageElement): void {
  // The mark lives on the element, so a remounted image may retry again.
  if (image.dataset.cbRetried === '1') return;
  image.dataset.cbRetried = '1';
  image.src = cacheBust(image.src);
}

interface ArtProps {
  src?: string | null;
  name: string;
  className?: string;
}

/** A game's picture, with the name's initial as the fallback. */
export function Art({ src, name, className }: ArtProps) {
  // Holds the address that failed, not a flag: another `src` no longer matches it and is tried.
  const [failed, setFailed] = useState<string | null>(null);
  if (!src || src === failed) {
    return (
      <span className={cx('qh-art-empty', styles.empty, className)} aria-hidden>
        {initialOf(name)}
      </span>
    );
  }
  return (
    <img
      key={src}
      className={cx(styles.picture, className)}
      src={src}
      alt=""
      draggable={false}
      onError={({ currentTarget }) =>
        currentTarget.dataset.cbRetried ? setFailed(src) : retryImageOnce(currentTarget)
      }
    />
  );
}
