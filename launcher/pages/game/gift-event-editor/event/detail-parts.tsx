/*
 * Draws the heading and the parameter rows used when showing the details of an event. Neither part
 * holds values of its own: each row reads its value through `fieldValue` and sends edits up, so
 * the caller's draft stays the one place where they live.
 */
import type { ReactNode } from 'react';
import type { CommandValues, ManifestField } from '#launcher/features/pickers/commands/command-params.ts';
import { fieldValue } from '#launcher/features/pickers/commands/command-params.ts';
import {
  FieldControl,
  fieldLabel,
  useFieldHint,
} from '#launcher/features/pickers/commands/field-control.tsx';
import { useTCatalog } from '#launcher/kit/text.ts';
import { EditorIcon } from '../icons.ts';
import { FormRow } from '../pane.tsx';
import styles from './event.module.css';

export const DetailHead = ({
  icon,
  title,
  tags,
}: {
  icon: 'bolt' | 'dice';
  title: string;
  tags: ReactNode;
}) => (
  <div className={styles.head}>
    <span className={styles.emblem}>
      <EditorIcon name={icon} size={20} />
    </span>
    <h3>{title}</h3>
    <span className={styles.tags}>{tags}</span>
  </div>
);

interface ParamRowsProps {
  fields: readonly ManifestField[];
  values: CommandValues;
  onChange: (values: CommandValues) => void;
  /** Given, the parameters that differ from these are marked. */
  base?: CommandValues;
}

/** One row for each parameter of a command. */
export function ParamRows({ fields, values, onChange, base }: ParamRowsProps) {
  const tCatalog = useTCatalog();
  const hintOf = useFieldHint();
  // An edit copies the current `values` and replaces one name, so `onChange` gets the full set and
  // the other parameters survive. Without `base`, `isEdited` is undefined and no row is marked.
  return fields.map((field) => (
    <FormRow
      key={field.name}
      label={fieldLabel(field, tCatalog)}
      hint={hintOf(field)}
      inline={field.type === 'boolean'}
      isEdited={base && fieldValue(values, field) !== fieldValue(base, field)}
    >
      <FieldControl
        field={field}
        value={fieldValue(values, field)}
        onChange={(value) => onChange({ ...values, [field.name]: value })}
      />
    </FormRow>
  ));
}
