/*
 * Sample cards that try out the form parts for game events: the complete command form, one control
 * for each parameter name a game offers, and number and choice fields. All values live in local
 * state, so nothing entered here is stored by this code. The cards for commands depend on a game
 * id, while the numbers card works without one. Several controls share one state deliberately,
 * which shows how they react to each other's changes.
 */
import { useState } from 'react';
import { useGameCommands } from '#launcher/data/games.ts';
import { CommandConfigFields } from '#launcher/features/pickers/commands/command-config-fields.tsx';
import { CommandsBoundary } from '#launcher/features/pickers/commands/command-list.tsx';
import type { ManifestField } from '#launcher/features/pickers/commands/command-params.ts';
import { commandFields } from '#launcher/features/pickers/commands/command-params.ts';
import type { CommandConfigValue } from '#launcher/features/pickers/commands/config-value.ts';
import {
  FieldControl,
  fieldLabel,
  useFieldHint,
} from '#launcher/features/pickers/commands/field-control.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput, Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { tCatalog } from '#launcher/kit/text.ts';
import styles from '../picker-samples.module.css';

type Props = { gameId: string };

/**
 * One flag chooses between two setups: collapsible gives the prize form without game picker,
 * recurrence and delay, otherwise the goal form shows all of them.
 */
export function ConfigSample({ gameId, collapsible = false }: Props & { collapsible?: boolean }) {
  // The gameId prop is only the starting value. If the parent later passes another game, the form
  // keeps the old one unless it is mounted again, for example through a key.
  const [value, setValue] = useState<CommandConfigValue>({
    gameId,
    commandId: null,
    commandParams: {},
    recurrence: 1,
    delayMs: 0,
  });
  return (
    <Card title={collapsible ? 'Event of a prize' : 'Event of a goal'}>
      <CommandConfigFields
        value={value}
        onChange={setValue}
        gameOptions="library"
        showGamePicker={!collapsible}
        showRecurrenceDelay={!collapsible}
        collapsibleBrowser={collapsible}
      />
    </Card>
  );
}

/**
 * EveryField uses the commands' data without checking for a loading or failed state, so the
 * boundary has to stand above it and can't move inside.
 */
export const FieldSamples = ({ gameId }: Props) => (
  <Card title="Parameters">
    <CommandsBoundary>
      <EveryField gameId={gameId} />
    </CommandsBoundary>
  </Card>
);

function EveryField({ gameId }: Props) {
  // Different commands can use the same field name. The Map below keeps one per name, the last one
  // found at the position of the first: a, b, a yields the second a and then b. This also makes
  // the names usable as keys.
  const fields = useGameCommands(gameId).data.flatMap(commandFields);
  return (
    <div className={styles.fields}>
      {[...new Map(fields.map((field) => [field.name, field])).values()].map((field) => (
        <OneField key={field.name} field={field} />
      ))}
    </div>
  );
}

function OneField({ field }: { field: ManifestField }) {
  // Only null and undefined fall back to the empty string, so a default of 0 or false survives.
  // Each field holds its own value, and changing one has no effect on the others.
  const [value, setValue] = useState(field.defaultValue ?? '');
  // useFieldHint returns a function that is then called with the field. The hook itself runs on
  // every render, so its place here is allowed.
  return (
    <Field label={fieldLabel(field, tCatalog)} hint={useFieldHint()(field)}>
      <FieldControl field={field} value={value} onChange={setValue} />
    </Field>
  );
}

/**
 * Used by the chips and the segmented tiles alike. The tiles add a count, which is merely the
 * index from 0 to 3.
 */
const LIKES = [15, 30, 45, 60].map((value) => ({ value, label: value }));
/**
 * Each option names a generic CSS font family and carries it as its own fontFamily. The detail is
 * again the index, a filler value.
 */
const FONTS = ['serif', 'sans-serif', 'monospace'].map((value, index) => ({
  value,
  label: value,
  fontFamily: value,
  detail: index,
}));

export function NumberSamples() {
  // Shared by the stepper, the chips and the tiles. The start of 15 is both the stepper's minimum
  // and the first quick pick, while a value such as 20 from the stepper equals none of the
  // options.
  const [likes, setLikes] = useState(15);
  // Kept in milliseconds although the fields speak of seconds. The scale of 1000 links the two, so
  // 1500 stands for 1.5 sec.
  const [delayMs, setDelayMs] = useState(1500);
  const [font, setFont] = useState('serif');
  // One set of props for two fields, so both edit the same delay. They differ in commitOnLeave,
  // which only the stepper gets, and a change in one shows up in the other.
  const delay = {
    value: delayMs,
    onChange: setDelayMs,
    scale: 1000,
    min: 0,
    max: 600,
    step: 0.1,
    suffix: 'sec',
  };
  return (
    <Card title="Numbers and choices">
      <div className={styles.fields}>
        <Field label="Likes needed" hint="15 to 10,000">
          <Stepper value={likes} onChange={setLikes} min={15} max={10_000} commitOnLeave />
        </Field>
        <Field label="Delay" hint="Taken on Enter and on leaving">
          <Stepper {...delay} commitOnLeave />
        </Field>
        <Field label="The same delay" hint="Taken at each key">
          <NumberInput {...delay} />
        </Field>
        <Field label="Font">
          <Select options={FONTS} value={font} onChange={setFont} align="right" />
        </Field>
        <Chips label="Quick picks" options={LIKES} value={likes} onChange={setLikes} />
        <Segmented
          label="Likes"
          look="tiles"
          options={LIKES.map((option, count) => ({ ...option, count }))}
          value={likes}
          onChange={setLikes}
        />
      </div>
    </Card>
  );
}
