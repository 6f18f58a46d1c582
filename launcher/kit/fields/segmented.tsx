import type { ReactNode } from 'react';
import { useId } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './segmented.module.css';

interface SegmentedProps<V extends string> {
  label: string;
  options: readonly { value: V; label: ReactNode; disabled?: boolean }[];
  value: V;
  onChange: (value: V) => void;
  size?: 'normal' | 'small';
}

/** One of a few, all in sight. */
export function Segmented<V extends string>(props: SegmentedProps<V>) {
  const { label, options, value, onChange, size = 'normal' } = props;
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label} className={cx(styles.segmented, styles[size])}>
      {options.map((option) => (
        <label key={option.value}>
          <input
            type="radio"
            name={name}
            value={option.value}
            checked={option.value === value}
            disabled={option.disabled}
            onChange={() => onChange(option.value)}
          />
          <span>{option.label}</span>
        </label>
      ))}
    </div>
  );
}
