/*
 * Shows a picture inside a span that carries the initial as a data attribute. The image is marked
 * as loaded only once its own address has loaded; a failed one never gets the mark.
 */
import type { CSSProperties } from 'react';
import { useState } from 'react';
import { cx } from '#shared/cx.ts';
import { initialOf } from '#shared/text.ts';
import styles from './viewer-avatar.module.css';

/**
 * Gives the same name the same hue, from 0 to 359. For "ab": 97, then 97 * 31 + 98 = 3105, and
 * 3105 % 360 = 225. An empty name gives 0.
 */
const viewerHue = (name: string): number =>
  [...name].reduce((hue, letter) => (hue * 31 + (letter.codePointAt(0) ?? 0)) % 360, 0);

interface Props {
  name: string;
  src?: string | null;
  /** In a colour that goes with the name. */
  tinted?: boolean;
  className?: string;
}

/** A person's picture, with their initial while it loads or if it fails. */
export function ViewerAvatar({ name, src, tinted, className }: Props) {
  // The address that has loaded, so a changed `src` counts as not loaded without a reset.
  const [loaded, setLoaded] = useState<string | null>(null);
  return (
    <span
      className={cx(styles.avatar, tinted && styles.tinted, className)}
      style={tinted ? ({ '--hue': viewerHue(name) } as CSSProperties) : undefined}
      data-initial={initialOf(name)}
      aria-hidden
    >
      {src && (
        <img
          key={src}
          src={src}
          alt=""
          referrerPolicy="no-referrer"
          draggable={false}
          data-loaded={loaded === src || undefined}
          onLoad={() => setLoaded(src)}
        />
      )}
    </span>
  );
}
