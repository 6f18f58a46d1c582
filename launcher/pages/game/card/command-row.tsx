/*
 * Draws one command of the list with its test button and, when expanded, an input for each of its
 * parameters. CommandRow gets the test state and typed values from its parent and reports every
 * action back by command. CommandField keeps the text on screen itself and passes each change up
 * through the row, which adds the command's id.
 */
import { memo, useState } from 'react';
import type { CommandValues, ManifestField } from '#launcher/features/pickers/commands/command-params.ts';
import { commandFields } from '#launcher/features/pickers/commands/command-params.ts';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { PlayGlyph } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { repeatedPress } from '#launcher/kit/single-press.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { CommandTest } from '../controller/use-command-tester.ts';
import styles from './command-list-sheet.module.css';

interface FieldProps {
  field: ManifestField;
  /**
   * Undefined means nothing was typed; an empty string is a typed value and stays empty.
   */
  typed: string | undefined;
  onChange: (name: string, value: string) => void;
}

function CommandField({ field, typed, onChange }: FieldProps) {
  const tCatalog = useTCatalog();
  const { name, label, options, defaultValue, exampleValue } = field;
  // Read once, when the field mounts; a later change of the prop does not replace the text. Typed
  // text comes first, then the default as a string, so 5 becomes '5', then an empty string. A
  // field that was cleared does not fall back to its default.
  const [value, setValue] = useState(typed ?? String(defaultValue ?? ''));
  function change(next: string) {
    // Both calls are needed: the state redraws this input, and the callback hands the value to the
    // parent, which the test is sent from.
    setValue(next);
    onChange(name, next);
  }
  // An empty options list counts as none and gives a text input, since a select would have nothing
  // to choose.
  return (
    <Field label={label ? tCatalog(label) : name}>
      {options?.length ? (
        <Select
          options={options.map((option) => ({ value: option.value, label: tCatalog(option.label) }))}
          value={value}
          onChange={change}
        />
      ) : (
        <TextInput value={value} placeholder={exampleValue} onChange={change} />
      )}
    </Field>
  );
}

interface Props {
  command: GameCommand;
  test: CommandTest | undefined;
  isExpanded: boolean;
  values: CommandValues | undefined;
  /**
   * The handlers take the command or its id, so the list can pass the same functions to each row
   * and memo can skip the rows whose props have not changed.
   */
  onToggle: (commandId: string) => void;
  onChange: (commandId: string, field: string, value: string) => void;
  onTest: (command: GameCommand) => void;
}

/** One command: its description, its parameters and its last test result. */
export const CommandRow = memo(function CommandRow(props: Props) {
  const { command, test, isExpanded, values, onToggle, onChange, onTest } = props;
  const t = useT();
  const tCatalog = useTCatalog();
  // A command without fields gets no settings button, so there is no way to expand it from here.
  const fields = commandFields(command);
  const name = commandName(command, tCatalog);
  // Stands in place of the description while there is one; once the result is cleared the
  // description comes back.
  const result = test?.result;
  // Typed values are looked up with Object.hasOwn because field names come from the command: a
  // field named 'constructor' would otherwise find the function that plain objects inherit and
  // show it as typed text.
  return (
    <li>
      <div className={styles.row}>
        <span>
          <b className="ellipsis" title={name}>
            {name}
          </b>
          {result ? (
            <small
              role="status"
              className={cx('ellipsis', result.ok ? styles.ok : styles.bad)}
              title={result.message}
            >
              {result.message}
            </small>
          ) : (
            command.description && <small className="ellipsis">{tCatalog(command.description)}</small>
          )}
        </span>
        {fields.length > 0 && (
          <IconButton
            label={t('Settings')}
            look="ghost"
            size="small"
            aria-expanded={isExpanded}
            onClick={() => onToggle(command.id)}
          >
            <QlIcon name="settings" size={18} />
          </IconButton>
        )}
        <Button
          size="small"
          icon={<PlayGlyph />}
          busy={test?.loading}
          disabled={test?.loading}
          aria-label={`${t('Test')}: ${name}`}
          onClick={repeatedPress(() => onTest(command))}
        >
          {t('Test')}
        </Button>
      </div>
      {isExpanded && (
        <div className={styles.fields}>
          {fields.map((field) => (
            <CommandField
              key={field.name}
              field={field}
              typed={values && Object.hasOwn(values, field.name) ? values[field.name] : undefined}
              onChange={(fieldName, value) => onChange(command.id, fieldName, value)}
            />
          ))}
        </div>
      )}
    </li>
  );
});
