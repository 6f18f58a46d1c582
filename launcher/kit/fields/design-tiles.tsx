import type { CSSProperties, ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { Glyph } from '../icons/drawing.tsx';
import { check } from '../icons/shapes.ts';
import styles from './design-tiles.module.css';
import { RadioTiles } from './radio-tiles.tsx';

export interface DesignTile<V> {
  value: V;
  name: string;
  /** Fills a positioned box, takes no input and isn't read out. */
  preview: ReactNode;
  /** A word beside the name. */
  tag?: string;
  /** A line below the name. */
  detail?: string;
}

interface Props<V> {
  label: string;
  tiles: readonly DesignTile<V>[];
  /** A value that no tile has checks none. */
  value: NoInfer<V> | null;
  onChange: (value: V) => void;
  /** Tiles in a row. Those of a shorter last row share its width. */
  columns: number;
  /** May set `--tile-ratio` (16 / 10) or `--tile-height`, the shape of the previews. */
  className?: string;
}

/** A single choice among things that are told apart by their looks. */
export function DesignTiles<V extends string>({
  label,
  tiles,
  value,
  onChange,
  columns,
  className,
}: Props<V>) {
  return (
    <RadioTiles
      label={label}
      className={cx(styles.tiles, className)}
      style={{ '--columns': columns } as CSSProperties}
      value={value}
      onChange={onChange}
      options={tiles.map((tile) => ({
        value: tile.value,
        title: tile.name,
        content: (
          <>
            <span className={styles.preview} aria-hidden>
              {tile.preview}
            </span>
            <span className={styles.words}>
              <b className="ellipsis">{tile.name}</b>{' '}
              {tile.tag && <small className={styles.tag}>{tile.tag}</small>}{' '}
              {tile.detail && <small className={styles.detail}>{tile.detail}</small>}
            </span>
            {tile.value === value && (
              <Glyph drawing={check} size={18} strokeWidth={3} className={styles.check} />
            )}
          </>
        ),
      }))}
    />
  );
}
