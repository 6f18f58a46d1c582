/*
 * Builds the labelled inputs that the overlay editor's forms share, along with the small text
 * around them. The setting components hold no state: the value comes in through props, the kit's
 * input inside a `Field` reports a change through `onChange`, and the caller's next render brings
 * the new value.
 */
import type { ReactNode } from 'react';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { Rich } from '#launcher/kit/rich-text.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { Limit } from '#shared/limits.ts';
import styles from './fields.module.css';

interface Setting<Value> {
  label: ReactNode;
  hint?: ReactNode;
  value: Value;
  onChange: (value: Value) => void;
}

type PercentProps = Setting<number> & { limit: Limit; step: number };

export function PercentSlider({ label, hint, limit, ...range }: PercentProps) {
  // The same words are shown and given as the slider's value text, so that 35 reads "35%" in both.
  const text = useT()('{value}%', { value: range.value });
  return (
    <Field label={label} hint={hint}>
      <Range {...range} min={limit.min} max={limit.max} valueText={text}>
        {text}
      </Range>
    </Field>
  );
}

interface CountProps extends Setting<number> {
  /**
   * Narrowed from a node to a string, since it labels the chips as well as the field.
   */
  label: string;
  limit: Limit;
  unit: string;
  quick: readonly number[];
}

export const CountField = ({ label, hint, limit, unit, quick, value, onChange }: CountProps) => (
  <Field label={label} hint={hint}>
    <Stepper value={value} min={limit.min} max={limit.max} suffix={unit} onChange={onChange} />
    <Chips
      label={label}
      options={quick.map((count) => ({ value: count, label: count }))}
      value={value}
      onChange={onChange}
    />
  </Field>
);

interface TextProps extends Setting<string> {
  maxLength: number;
  placeholder?: string;
}

/**
 * The count spreads the string and so goes by code points: "hi" and one emoji outside the basic
 * plane show "3/50" with a limit of 50, although the string's `length` is 4.
 */
export const CountedText = ({ label, hint, ...input }: TextProps) => (
  <Field label={label} hint={hint}>
    <TextInput {...input} suffix={`${[...input.value].length}/${input.maxLength}`} />
  </Field>
);

/** A field's label, followed by a quieter word. */
export const LabelWith = ({ label, children }: { label: string; children: ReactNode }) => (
  <>
    {label} <small className={styles.aside}>{children}</small>
  </>
);

/** The runs between `**` are bold. */
export const Note = ({ text }: { text: string }) => (
  <SmallPrint>
    <Rich text={text} />
  </SmallPrint>
);
