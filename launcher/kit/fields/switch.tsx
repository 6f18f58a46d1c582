import type { ComponentProps, ReactNode } from 'react';
import { useId } from 'react';
import styles from './switch.module.css';

interface ToggleProps {
  id?: string;
  /** The accessible name, when there is no visible label. */
  label?: string;
  on: boolean;
  onChange: (on: boolean) => void;
  disabled?: boolean;
}

/** A switch without a visible label, for rows that have their own. */
export const Toggle = ({ id, label, on, onChange, disabled }: ToggleProps) => (
  <input
    id={id}
    type="checkbox"
    role="switch"
    className={styles.toggle}
    aria-label={label}
    checked={on}
    aria-checked={on}
    disabled={disabled}
    onChange={(event) => onChange(event.target.checked)}
  />
);

interface SwitchProps extends Omit<ToggleProps, 'id' | 'label'> {
  label: ReactNode;
  detail?: ReactNode;
  tooltip?: string;
}

/** A switch with its label. */
export function Switch({ label, detail, tooltip, ...toggle }: SwitchProps) {
  const id = useId();
  return (
    <div className={styles.switch} title={tooltip}>
      <Toggle id={id} {...toggle} />
      <label htmlFor={id}>
        {label}
        {detail && <small>{detail}</small>}
      </label>
    </div>
  );
}

interface TickProps extends Omit<ComponentProps<'input'>, 'checked' | 'onChange' | 'type'> {
  on: boolean;
  onChange: (on: boolean) => void;
}

/** A bare checkbox, for labels with links or other markup. */
export const Tick = ({ on, onChange, ...input }: TickProps) => (
  <input
    type="checkbox"
    className={styles.tick}
    checked={on}
    onChange={(event) => onChange(event.target.checked)}
    {...input}
  />
);

interface CheckboxProps extends Pick<TickProps, 'on' | 'onChange' | 'disabled' | 'ref'> {
  children: ReactNode;
}

/** For consent and multiple choice; use a switch for settings that apply at once. */
export function Checkbox({ children, ...tick }: CheckboxProps) {
  const id = useId();
  return (
    <label className={styles.checkbox} htmlFor={id}>
      <Tick id={id} {...tick} />
      <span>{children}</span>
    </label>
  );
}
