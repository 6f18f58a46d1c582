/*
 * Renders a row of toggle buttons from a list of options, with the pressed one decided by the
 * caller's value. It keeps no state: a click reports the option's value, and the row changes once
 * the caller passes that value back.
 */
import type { ReactNode } from 'react';
import { useNumberFormat } from '../format.ts';
import styles from './chips.module.css';

export interface ChoiceOption<V> {
  /**
   * Also the React key, so it has to be unique within the list.
   */
  value: V;
  label: ReactNode;
  icon?: ReactNode;
  /**
   * Left out only when undefined; a zero is shown.
   */
  count?: number;
  title?: string;
  disabled?: boolean;
  /** Among chips: begins a group of another kind. */
  afterRule?: boolean;
}

interface ChipsProps<V> {
  label: string;
  options: readonly ChoiceOption<V>[];
  /** A value that no chip has presses none. */
  value: NoInfer<V> | null;
  /**
   * Also called for the chip that is already pressed, with the same value, so a caller can treat
   * that as clearing the choice.
   */
  onChange: (value: V) => void;
  /**
   * Disables the whole fieldset, whatever the single options say.
   */
  disabled?: boolean;
}

/** Filters and quick picks, in a row that wraps. */
export function Chips<V extends string | number>({
  label,
  options,
  value,
  onChange,
  disabled,
}: ChipsProps<V>) {
  const format = useNumberFormat();
  return (
    <fieldset className={styles.chips} aria-label={label} disabled={disabled}>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          data-after-rule={option.afterRule || undefined}
          title={option.title}
          disabled={option.disabled}
          onClick={() => onChange(option.value)}
        >
          {option.icon}
          <span className="ellipsis">{option.label}</span>{' '}
          {option.count !== undefined && <small>{format(option.count)}</small>}
        </button>
      ))}
    </fieldset>
  );
}
