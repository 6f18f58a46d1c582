/*
 * Renders a radio group from a list of options and reports the chosen option's value to the owner,
 * which holds the choice. Native radio inputs with a shared name give single choice and arrow keys
 * without code of its own.
 */
import { useId } from 'react';
import { cx } from '#shared/cx.ts';
import { useNumberFormat } from '../format.ts';
import type { ChoiceOption } from './chips.tsx';
import styles from './segmented.module.css';

interface SegmentedProps<V> {
  label: string;
  /**
   * A count of 0 is shown; only an undefined one is left out.
   */
  options: readonly ChoiceOption<V>[];
  value: V;
  onChange: (value: V) => void;
  size?: 'normal' | 'small';
  /** "tiles": each option on a surface of its own, its icon above and its count below. */
  look?: 'bar' | 'tiles';
  disabled?: boolean;
}

/** A single choice among a few visible options. */
export function Segmented<V extends string | number>(props: SegmentedProps<V>) {
  const { label, options, value, onChange, size = 'normal', look = 'bar', disabled } = props;
  // Unique per instance: with a shared name, two groups on a page would uncheck each other.
  const name = useId();
  const format = useNumberFormat();
  return (
    <div role="radiogroup" aria-label={label} className={cx(styles.segmented, styles[size], styles[look])}>
      {options.map((option) => (
        <label key={option.value} title={option.title}>
          <input
            type="radio"
            name={name}
            value={option.value}
            checked={option.value === value}
            disabled={disabled || option.disabled}
            onChange={() => onChange(option.value)}
          />
          {option.icon}
          <span className="ellipsis">{option.label}</span>{' '}
          {option.count !== undefined && <small>{format(option.count)}</small>}
        </label>
      ))}
    </div>
  );
}
