import type { ComponentProps, ReactNode } from 'react';
import { useId } from 'react';
import styles from './switch.module.css';

interface ToggleProps {
  id?: string;
  /** The name for assistive technology, where no visible label gives one. */
  label?: string;
  on: boolean;
  onChange: (on: boolean) => void;
  disabled?: boolean;
}

/** An on/off switch by itself, for rows that say what they are. */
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

/** An on/off switch with its words. */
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

/** The box of a checkbox by itself, for words that hold more than its label. */
export const Tick = ({ on, onChange, ...input }: TickProps) => (
  <input
    type="checkbox"
    className={styles.tick}
    checked={on}
    onChange={(event) => onChange(event.target.checked)}
    {...input}
  />
);

interface CheckboxProps extends Pick<TickProps, 'on' | 'onChange' | 'disabled'> {
  children: ReactNode;
}

/** For what is agreed to or picked out of many; a switch is for what takes effect at once. */
export function Checkbox({ children, ...tick }: CheckboxProps) {
  const id = useId();
  return (
    <label className={styles.checkbox} htmlFor={id}>
      <Tick id={id} {...tick} />
      <span>{children}</span>
    </label>
  );
}
