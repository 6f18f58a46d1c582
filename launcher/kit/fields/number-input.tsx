/*
 * Draws the two controls for typing a number, a plain field and one with buttons for less and
 * more. Both hand their props to useTypedNumber, which supplies the input's attributes, and to
 * useFieldAttributes, which fills in id, description and invalid state from an enclosing Field.
 * The stepper's buttons go through stepBy of the same hook, so typing and stepping work on one
 * number.
 */
import type { MouseEvent, ReactNode } from 'react';
import { useRef } from 'react';
import { cx } from '#shared/cx.ts';
import { Glyph } from '../icons/drawing.tsx';
import * as shapes from '../icons/shapes.ts';
import { useT } from '../text.ts';
import { useFieldAttributes } from './field-context.ts';
import frame from './frame.module.css';
import styles from './number-input.module.css';
import type { NumberOptions } from './use-typed-number.ts';
import { useTypedNumber } from './use-typed-number.ts';

interface NumberProps extends NumberOptions {
  id?: string;
  /** The accessible name, when no `Field` provides one. */
  label?: string;
  describedBy?: string;
  /** The unit. */
  suffix?: ReactNode;
  invalid?: boolean;
  disabled?: boolean;
}

export function NumberInput(props: NumberProps & { placeholder?: string }) {
  // Without a label the input gets no aria-label, and the label element of an enclosing Field
  // names it.
  const { label, placeholder, suffix, disabled } = props;
  const { input } = useTypedNumber(props);
  // Spread after the typed-number attributes below, so that the id and the ARIA attributes from
  // here win.
  const { attributes, isInvalid } = useFieldAttributes(props);
  return (
    <div className={cx(frame.frame, isInvalid && frame.invalid)}>
      <input {...input} {...attributes} aria-label={label} placeholder={placeholder} disabled={disabled} />
      {suffix && <span className={frame.suffix}>{suffix}</span>}
    </div>
  );
}

interface StepperProps extends NumberProps {
  lessLabel?: string;
  moreLabel?: string;
  size?: 'normal' | 'small';
}

/** A number that is mostly changed by one step. */
export function Stepper(props: StepperProps) {
  const t = useT();
  const { label, suffix, disabled, lessLabel = t('Less'), moreLabel = t('More') } = props;
  const { input, stepBy, atMin, atMax } = useTypedNumber(props);
  const { attributes, isInvalid } = useFieldAttributes(props);
  const field = useRef<HTMLInputElement>(null);
  // The field answers the arrow keys and keeps the focus, so the buttons are for the mouse.
  const button = {
    type: 'button',
    tabIndex: -1,
    className: styles.step,
    onMouseDown(event: MouseEvent) {
      // The browser moves the focus on mouse down, not on click. Stopping that here keeps a
      // focused field from being left by a press on a button; the next line focuses the field if
      // it was not.
      event.preventDefault();
      field.current?.focus({ preventScroll: true });
    },
  } as const;
  return (
    <div
      className={cx(
        frame.frame,
        styles.stepper,
        props.size === 'small' && styles.small,
        isInvalid && frame.invalid,
      )}
    >
      <button {...button} aria-label={lessLabel} disabled={disabled || atMin} onClick={() => stepBy(-1)}>
        <Glyph drawing={shapes.minus} />
      </button>
      <input ref={field} {...input} {...attributes} aria-label={label} disabled={disabled} />
      {suffix && <span className={styles.unit}>{suffix}</span>}
      <button {...button} aria-label={moreLabel} disabled={disabled || atMax} onClick={() => stepBy(1)}>
        <Glyph drawing={shapes.plus} />
      </button>
    </div>
  );
}
