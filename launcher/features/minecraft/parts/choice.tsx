import type { ReactNode } from 'react';
import { useId } from 'react';
import styles from './parts.module.css';

export interface ChoiceItem<V> {
  value: V;
  label: string;
  /** A field that belongs to this option. */
  field?: ReactNode;
}

interface Props<V> {
  label: string;
  options: readonly ChoiceItem<V>[];
  value: V;
  onChange: (value: V) => void;
}

/** One of a few options that are whole sentences. */
export function Choice<V extends string>({ label, options, value, onChange }: Props<V>) {
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label} className={styles.choice}>
      {options.map((option) => (
        <div key={option.value} className={styles.option}>
          <label>
            <input
              type="radio"
              name={name}
              checked={option.value === value}
              onChange={() => onChange(option.value)}
            />
            {option.label}
          </label>
          {option.field}
        </div>
      ))}
    </div>
  );
}
