import type { CSSProperties, ReactNode } from 'react';
import { useId } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './radio-tiles.module.css';

export interface RadioTile<V> {
  value: V;
  lang?: string;
  title?: string;
  content: ReactNode;
}

interface Props<V> {
  label: string;
  options: readonly RadioTile<V>[];
  /** A value that no tile has checks none. */
  value: NoInfer<V> | null;
  onChange: (value: V) => void;
  /** Lays out the tiles, in a single column unless it says otherwise. */
  className?: string;
  style?: CSSProperties;
}

/** A radio group whose options are small surfaces. */
export function RadioTiles<V extends string>({
  label,
  options,
  value,
  onChange,
  className,
  style,
}: Props<V>) {
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label} className={cx(styles.tiles, className)} style={style}>
      {options.map((option) => (
        <label key={option.value} lang={option.lang} title={option.title} className={styles.tile}>
          <input
            type="radio"
            name={name}
            value={option.value}
            checked={option.value === value}
            onChange={() => onChange(option.value)}
          />
          {option.content}
        </label>
      ))}
    </div>
  );
}
