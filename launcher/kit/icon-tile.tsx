import type { ReactNode } from 'react';
import { Picture } from '#scenes/common/picture.tsx';
import { cx } from '#shared/cx.ts';
import styles from './icon-tile.module.css';

export interface IconTileProps {
  accent?: boolean;
  /** A picture in place of the icon, if it loads. */
  src?: string | null;
  alt?: string;
  children: ReactNode;
}

/** An icon on a small tile, before a title or a row. A parent may set `--tile-size`, and `--tile-tint` for the accent. */
export const IconTile = ({ accent, src, alt, children }: IconTileProps) => (
  <span className={cx(styles.tile, accent && styles.accent)}>
    <Picture src={src} alt={alt} loading="lazy" fallback={children} />
  </span>
);
