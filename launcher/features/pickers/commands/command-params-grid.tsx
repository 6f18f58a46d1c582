/*
 * Draws one control for each parameter that the command's catalogue entry describes, and a hint
 * about name placeholders if at least one of them is neither a number nor a select. Values are
 * texts throughout, and each edit passes the owner a new record with that one name replaced.
 */
import { Field } from '#launcher/kit/fields/field.tsx';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import styles from './command-config.module.css';
import { commandFields, fieldValue } from './command-params.ts';
import { fieldLabel, ManifestFieldControl } from './field-control.tsx';

interface Props {
  command: GameCommand | undefined;
  /**
   * May lack names: a missing one shows its field's default, which is not written back until the
   * control changes.
   */
  params: Record<string, string>;
  onChange: (params: Record<string, string>) => void;
  disabled?: boolean;
}

export function CommandParamsGrid({ command, params, onChange, disabled }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  const fields = commandFields(command);
  // Covers no command, an unreadable description and a command without parameters, so no empty
  // grid takes up space.
  if (fields.length === 0) return null;
  return (
    <div className={styles.grid}>
      {fields.map((field) => (
        <Field key={field.name} label={fieldLabel(field, tCatalog)}>
          <ManifestFieldControl
            field={field}
            value={fieldValue(params, field)}
            disabled={disabled}
            onChange={(value) => onChange({ ...params, [field.name]: value })}
          />
        </Field>
      ))}
      {fields.some(({ type }) => type !== 'number' && type !== 'select') && (
        <p className={styles.hint}>
          {t('Use')} <code>{'{nickname}'}</code> {t('or')} <code>{'{username}'}</code>{' '}
          {t("for the viewer's name")}
        </p>
      )}
    </div>
  );
}
