/*
 * Picks and draws the input for one manifest field, with texts going in and out whatever the
 * field's type. FieldControl draws chips, switches and steppers itself and hands all else to
 * ManifestFieldControl, which also works alone. Both take labels, bounds and translated options
 * from useFieldParts and decide by the same predicates, so they agree on what a slider or a list
 * is. useFieldHint stands apart and only words a number field's bounds.
 */
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { NumberInput, Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import type { TranslateCatalog } from '#launcher/kit/text.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { ManifestField } from './command-params.ts';

const CHIP_LIMIT = 8;
/** The plain entry leaves fractions as typed, whatever its step. */
const ENTRY_DECIMALS = 6;

interface Props {
  field: ManifestField;
  /** Parameters are texts; empty when unset. */
  value: string;
  onChange: (value: string) => void;
  id?: string;
  disabled?: boolean;
}

export const fieldLabel = ({ label, name }: ManifestField, tCatalog: TranslateCatalog): string =>
  label ? tCatalog(label) : name;

/**
 * Blank text gives null, where Number would make it 0; so do "5 s" and "Infinity". Each caller
 * decides what null becomes.
 */
const numberOf = (text = ''): number | null =>
  text.trim() && Number.isFinite(Number(text)) ? Number(text) : null;

/**
 * With either end missing the field falls through to the later cases. A bound of 0 counts as
 * given.
 */
const isSlider = ({ ui, minimum, maximum }: ManifestField) =>
  ui?.control === 'slider' && minimum != null && maximum != null;
const isSegmented = ({ ui, options }: ManifestField) =>
  ui?.control === 'segmented' && Boolean(options?.length);
/**
 * A select without options fails this test and ends up as a text entry.
 */
const isSelect = ({ type, options }: ManifestField) => type === 'select' && Boolean(options?.length);

/** A field's words and bounds, as the kit's controls take them. */
function useFieldParts({ field, id, disabled }: Props) {
  const tCatalog = useTCatalog();
  // Null bounds become undefined, and a step that is missing or 0 becomes 1.
  return {
    control: { id, disabled, label: fieldLabel(field, tCatalog) },
    bounds: { min: field.minimum ?? undefined, max: field.maximum ?? undefined, step: field.step || 1 },
    suffix: field.ui?.suffix && tCatalog(field.ui.suffix),
    placeholder: field.exampleValue || field.defaultValue,
    options: (field.options ?? []).map(({ value, label }) => {
      const text = tCatalog(label);
      return { value, label: text, title: text };
    }),
  };
}

/** The control for one parameter of a command. */
export function FieldControl(props: Props) {
  const { field, value, onChange } = props;
  const { control, bounds, suffix, options } = useFieldParts(props);
  // Comes before the type checks; otherwise a number field with a slider or segments would get a
  // stepper.
  if (isSlider(field) || isSegmented(field)) return <ManifestFieldControl {...props} />;
  if (isSelect(field) && options.length <= CHIP_LIMIT)
    return <Chips {...control} options={options} value={value} onChange={onChange} />;
  if (field.type === 'boolean')
    return <Toggle {...control} on={value === 'true'} onChange={(on) => onChange(String(on))} />;
  if (field.type !== 'number') return <ManifestFieldControl {...props} />;
  // A stepper needs a number to show, so an unset value falls back to the default, then the
  // minimum, then 0. With a minimum of 5 and no default it shows 5, while the stored text stays
  // empty until a change is reported.
  const text = value || field.defaultValue || String(field.minimum ?? 0);
  return (
    <Stepper
      {...control}
      {...bounds}
      commitOnLeave
      suffix={suffix}
      value={numberOf(text) ?? 0}
      onChange={(number) => onChange(String(number))}
    />
  );
}

/** The same for a cell of a form's grid: lists and plain entries in place of chips, switches and steppers. */
export function ManifestFieldControl(props: Props) {
  const { field, value, onChange } = props;
  const t = useT();
  const { control, bounds, suffix, placeholder, options } = useFieldParts(props);
  const reportNumber = (number: number) => onChange(String(number));

  // Unset, the slider stands at its minimum and the text inside shows the suffix alone.
  if (isSlider(field))
    return (
      <Range {...control} {...bounds} value={numberOf(value) ?? bounds.min ?? 0} onChange={reportNumber}>
        {[value, suffix].filter(Boolean).join(' ')}
      </Range>
    );
  if (isSegmented(field))
    return <Segmented {...control} options={options} value={value} onChange={onChange} />;
  if (isSelect(field)) {
    // Without a default, an empty choice leads the list, so the parameter can be unset again.
    const none = field.defaultValue ? [] : [{ value: '', label: t('— Select —') }];
    return (
      <Select
        {...control}
        options={[...none, ...options]}
        value={value}
        placeholder={value}
        onChange={onChange}
      />
    );
  }
  const entry = { ...control, suffix, placeholder };
  if (field.type !== 'number') return <TextInput {...entry} value={value} onChange={onChange} />;
  // Unlike the stepper, an unset value stays null here, and emptying the entry stores an empty
  // text.
  return (
    <NumberInput
      {...entry}
      {...bounds}
      decimals={ENTRY_DECIMALS}
      value={numberOf(value)}
      onChange={reportNumber}
      onEmpty={() => onChange('')}
    />
  );
}

/** Gives the bounds of a number field in words. */
export function useFieldHint(): (field: ManifestField) => string | undefined {
  const t = useT();
  const tCatalog = useTCatalog();
  return ({ type, minimum: min, maximum, ui }) => {
    if (type !== 'number') return undefined;
    if (maximum == null) return min == null ? undefined : t('At least {min}', { min });
    const max = ui?.suffix ? `${maximum} ${tCatalog(ui.suffix)}` : maximum;
    return min == null ? t('At most {max}', { max }) : t('{min} to {max}', { min, max });
  };
}
