import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { PopIcon } from '../icons/popup-icons.tsx';
import { useT } from '../text.ts';
import { useFieldAttributes } from './field-context.ts';
import frame from './frame.module.css';
import styles from './number-input.module.css';
import type { NumberOptions } from './use-typed-number.ts';
import { useTypedNumber } from './use-typed-number.ts';

interface NumberInputProps extends NumberOptions {
  id?: string;
  /** The name for assistive technology, where no `Field` gives one. */
  label?: string;
  placeholder?: string;
  suffix?: ReactNode;
  invalid?: boolean;
  disabled?: boolean;
}

export function NumberInput(props: NumberInputProps) {
  const { id, label, placeholder, suffix, invalid, disabled } = props;
  const { input } = useTypedNumber(props);
  const { attributes, isInvalid } = useFieldAttributes({ id, invalid });
  return (
    <div className={cx(frame.frame, isInvalid && frame.invalid)}>
      <input {...input} {...attributes} aria-label={label} placeholder={placeholder} disabled={disabled} />
      {suffix && <span className={frame.suffix}>{suffix}</span>}
    </div>
  );
}

/** A number that is mostly changed by one. */
export function Stepper(props: Omit<NumberInputProps, 'placeholder' | 'suffix'>) {
  const { id, label, invalid, disabled } = props;
  const t = useT();
  const { input, stepBy, atMin, atMax } = useTypedNumber(props);
  const { attributes, isInvalid } = useFieldAttributes({ id, invalid });
  // The field itself answers the arrow keys, so the buttons are for the mouse.
  const button = { type: 'button', tabIndex: -1, className: styles.step } as const;
  return (
    <div className={cx(frame.frame, styles.stepper, isInvalid && frame.invalid)}>
      <button {...button} aria-label={t('Less')} disabled={disabled || atMin} onClick={() => stepBy(-1)}>
        <span className={styles.minus} />
      </button>
      <input {...input} {...attributes} aria-label={label} disabled={disabled} />
      <button {...button} aria-label={t('More')} disabled={disabled || atMax} onClick={() => stepBy(1)}>
        <PopIcon name="plus" />
      </button>
    </div>
  );
}
