/*
 * Shared building blocks for the like-goal form: the props its field groups take, a folding card,
 * a full-width wrapper and a labelled choice between a few options. They hold no state in React;
 * values come in as props and changes go out through callbacks.
 */
import type { ReactNode } from 'react';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import type { LikesGoalConfig } from '#shared/rules/likes-goal.ts';
import type { OvlIconName } from '../icons.tsx';
import { OvlIcon } from '../icons.tsx';
import { TypeIcon } from '../parts.tsx';
import styles from './likes-goal.module.css';

export interface FormProps {
  draft: LikesGoalConfig;
  /**
   * Takes just the changed fields. Nested values such as background and trigger are sent whole by
   * the form's controls.
   */
  onChange: (patch: Partial<LikesGoalConfig>) => void;
}

interface SectionProps {
  title: string;
  icon: OvlIconName;
  /**
   * Left out, the card starts folded. The browser does the folding itself afterwards.
   */
  defaultOpen?: boolean;
  children: ReactNode;
}

/** A card that folds. Its fields stand in two columns, unless they are `Wide`. */
export const Section = ({ title, icon, defaultOpen, children }: SectionProps) => (
  <details className={styles.section} open={defaultOpen}>
    <summary>
      <TypeIcon icon={icon} />
      <b>{title}</b>
      <OvlIcon name="right" />
    </summary>
    <div className={styles.fields}>{children}</div>
  </details>
);

export const Wide = ({ children }: { children: ReactNode }) => <div className={styles.wide}>{children}</div>;

interface ChoiceProps<Value extends string> {
  label: string;
  hint?: string;
  options: [value: Value, name: string][];
  /**
   * NoInfer leaves the options to decide the type, so a value that isn't among them fails to
   * compile instead of widening it.
   */
  value: NoInfer<Value>;
  onChange: (value: Value) => void;
}

export const Choice = <Value extends string>({ hint, options, ...choice }: ChoiceProps<Value>) => (
  <Field label={choice.label} hint={hint}>
    <Segmented
      size="small"
      {...choice}
      options={options.map(([value, name]) => ({ value, label: name, title: name }))}
    />
  </Field>
);
