/*
 * Holds the building blocks that the editor tabs share: a titled section, labelled sliders and a
 * set of radio cards. They keep no values of their own, so the caller passes the value in and gets
 * changes back through onChange. The percent slider is built on the plain one and converts between
 * fractions and whole percents on the way in and out.
 */
import type { ComponentProps, ReactNode } from 'react';
import { useId } from 'react';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { Limit } from '#shared/limits.ts';
import styles from './tabs.module.css';

interface SectionProps {
  title: string;
  count?: ReactNode;
  action?: ReactNode;
  note?: string;
  children: ReactNode;
}

/**
 * The count is tested against undefined, so a count of 0 is still shown. An empty note leaves no
 * paragraph behind.
 */
export const Section = ({ title, count, action, note, children }: SectionProps) => (
  <section className={styles.section}>
    <header>
      <h2>{title}</h2>
      {count !== undefined && <span>{count}</span>}
      {action}
      {note && <p>{note}</p>}
    </header>
    {children}
  </section>
);

interface RangeFieldProps extends Omit<ComponentProps<typeof Range>, 'min' | 'max' | 'children'> {
  label: string;
  hint?: string;
  limit: Limit;
  /** How the value reads. */
  valueText: string;
}

/**
 * The readout beside the label is hidden from screen readers, but valueText also goes on to Range
 * with the other props.
 */
export const RangeField = ({ label, hint, limit: { min, max }, ...range }: RangeFieldProps) => (
  <div className={styles.range}>
    <Field label={label} hint={hint} side={<b aria-hidden>{range.valueText}</b>}>
      <Range {...range} min={min} max={max} />
    </Field>
  </div>
);

interface PercentFieldProps extends Pick<RangeFieldProps, 'label' | 'limit' | 'value' | 'onChange'> {
  /**
   * Replaces the readout when the rounded percent is 0. Without it the text is 0%.
   */
  zeroText?: string;
}

/** A fraction, shown in percent. */
export function PercentField({ label, limit, value, onChange, zeroText }: PercentFieldProps) {
  const t = useT();
  // Rounding removes floating-point dust: 0.29 * 100 gives 28.999999999999996, which becomes 29.
  // On the way back, a slider value of 35 is reported as 0.35.
  const percent = Math.round(value * 100);
  return (
    <RangeField
      label={label}
      limit={{ min: limit.min * 100, max: limit.max * 100 }}
      step={5}
      value={percent}
      valueText={(percent === 0 && zeroText) || t('{value}%', { value: percent })}
      onChange={(next) => onChange(next / 100)}
    />
  );
}

interface ChoiceCardsProps<V> {
  label: string;
  cards: readonly { value: V; name: ReactNode; note: string }[];
  /**
   * NoInfer makes the cards alone decide V, so a value that isn't among their values is a type
   * error instead of widening V.
   */
  value: NoInfer<V>;
  onChange: (value: V) => void;
  checkedRef?: ComponentProps<'input'>['ref'];
}

/** A single choice whose options each need a sentence. */
export function ChoiceCards<V extends string>({
  label,
  cards,
  value,
  onChange,
  checkedRef,
}: ChoiceCardsProps<V>) {
  // Radios with the same name exclude each other across the page, so each set of cards needs a
  // name of its own.
  const group = useId();
  return (
    <div role="radiogroup" aria-label={label} className={styles.cards}>
      {cards.map((card) => (
        <label key={card.value}>
          <input
            ref={card.value === value ? checkedRef : undefined}
            type="radio"
            name={group}
            checked={card.value === value}
            onChange={() => onChange(card.value)}
          />
          <b>{card.name}</b> <small>{card.note}</small>
        </label>
      ))}
    </div>
  );
}
