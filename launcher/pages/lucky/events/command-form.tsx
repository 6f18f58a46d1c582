/*
 * Edits one event: the command it fires, its name on stream, weight, repeats, delay and sound. The
 * fields patch one draft, which starts from a kept draft or from the entry with its command looked
 * up in the catalogue. Saving goes in steps: without an enabled command it stops, a newly chosen
 * harsh command needs a second press, and then onSave gets the finished entry. Style and fraction
 * serve only the hint that shows how the name will look on stream.
 */
import { useState } from 'react';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { CommandConfigFields } from '#launcher/features/pickers/commands/command-config-fields.tsx';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import { useSyllables } from '#launcher/kit/use-syllables.ts';
import { commandPace } from '#shared/games/engines.ts';
import { LUCKY_ENTRY_BOUNDS } from '#shared/lucky/bounds.ts';
import type { LuckyCatalog } from '#shared/lucky/eligibility.ts';
import { isLuckyCommandSensitive } from '#shared/lucky/eligibility.ts';
import type { LuckyCommandEntry } from '#shared/lucky/records.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { withoutMarks } from '#shared/text-breaks.ts';
import type { CommandDraft, Place } from '../kept-drafts.ts';
import { keptCommand, keptFor } from '../kept-drafts.ts';
import { LuckySheet, SheetColumn } from '../lucky-sheet.tsx';
import { Warning } from '../warning.tsx';
import { cleanLabel, resolveEntryCommand, sanitizeParams } from './entries.ts';
import { EntrySoundField, WeightField } from './entry-fields.tsx';
import styles from './events.module.css';
import { stageLabelFit } from './stage-label-fit.ts';

interface Props {
  place: Place;
  entry: LuckyCommandEntry;
  catalog: LuckyCatalog;
  style: LuckyStyle;
  /** The entry's chance, where it has one. */
  fraction: number | undefined;
  onSave: (entry: LuckyCommandEntry) => void;
  onClose: () => void;
}

export function CommandForm({ place, entry, catalog, style, fraction, onSave, onClose }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  const mark = useSyllables();
  // Has no setter, so it fixes the starting draft on mount. If the entry's command resolves in the
  // catalogue, the draft takes that command's id; otherwise it keeps the stored one.
  const [opened] = useState<CommandDraft>(() => ({
    ...entry,
    commandId: resolveEntryCommand(entry, catalog)?.id ?? entry.commandId,
  }));
  const [draft, setDraft] = useState(() => keptFor(keptCommand, place)?.draft ?? opened);
  // The comparison is with opened, not entry: opened is a fresh copy, so against entry even an
  // untouched draft would count as changed.
  useKeptDraft(keptCommand, { ...place, entry, draft }, draft !== opened);
  // Why the last save was held back. 'noCommand' only shows an error, while 'harsh' also turns the
  // buttons into "Back" and "Add anyway".
  const [stop, setStop] = useState<'noCommand' | 'harsh' | null>(null);
  const set = (patch: Partial<CommandDraft>) => setDraft((before) => ({ ...before, ...patch }));

  const listed = catalog.byId.get(draft.commandId ?? '');
  // A disabled command counts as none, even though the catalogue lists it, so the user has to
  // choose another before saving.
  const command = listed?.enabled ? listed : undefined;
  const isHarsh = command !== undefined && isLuckyCommandSensitive(command);
  const isAsking = stop === 'harsh';
  const ownName = command ? commandName(command, tCatalog) : '';
  const label = cleanLabel(draft.label ?? '');
  // Measures the typed label or, without one, the command's name, which is also the field's
  // placeholder. With neither there is nothing to fit, and the hint is left out.
  const fit = (label || ownName) && stageLabelFit(style, mark(label || ownName), fraction);
  // The delay bounds are in milliseconds. The field works in seconds, so they are divided by 1000
  // there, while the draft keeps milliseconds.
  const { recurrence, delayMs, labelMaxLength } = LUCKY_ENTRY_BOUNDS;

  function save(): void {
    if (!command) return setStop('noCommand');
    // Asks only when the harsh command differs from the one the entry came with, so changing the
    // weight of a harsh event saves at once. On the second press isAsking is true and the save
    // goes through.
    if (isHarsh && command.code !== entry.commandCode && !isAsking) return setStop('harsh');
    // The named fields must follow the spread to replace the draft's values. Id and code are taken
    // from the same command so that they agree, and an empty label is saved as null.
    onSave({
      ...draft,
      commandId: command.id,
      commandCode: command.code,
      commandParams: sanitizeParams(draft.commandParams),
      label: label || null,
    });
  }

  return (
    <LuckySheet
      title={t('Edit event')}
      icon="edit"
      layout="columns"
      error={
        stop && (isAsking ? t('This is a harsh event. Keep it on the list?') : t('Choose an event first.'))
      }
      onClose={onClose}
      buttons={
        <>
          <Button look="quiet" onClick={singlePress(isAsking ? () => setStop(null) : onClose)}>
            {isAsking ? t('Back') : t('Cancel')}
          </Button>
          <Button look="primary" onClick={singlePress(save)}>
            {isAsking ? t('Add anyway') : t('Done')}
          </Button>
        </>
      }
    >
      <SheetColumn>
        <CommandConfigFields
          value={{ ...draft, gameId: catalog.gameId }}
          showRecurrenceDelay={false}
          collapsibleBrowser
          onChange={({ commandId, commandParams }) => {
            // A changed command or parameter also clears the stop. Without that, agreeing to one
            // harsh command would carry over to another picked while the question was showing.
            set({ commandId, commandParams });
            setStop(null);
          }}
        />
        {isHarsh && (
          <Warning
            text={t(
              'Harsh event: it never fires without the animation, and it rests for 10 minutes after it plays.',
            )}
          />
        )}
      </SheetColumn>
      <SheetColumn>
        <Field
          label={t('Name on stream')}
          hint={
            fit &&
            (fit.hidden
              ? t('Hidden on this slice: it is too small for a label.')
              : t('On stream: {label}', { label: withoutMarks(fit.text) }))
          }
        >
          <TextInput
            value={draft.label ?? ''}
            placeholder={ownName}
            maxLength={labelMaxLength}
            autoComplete="off"
            onChange={(text) => set({ label: text })}
          />
        </Field>
        <WeightField value={draft.weight} onChange={(weight) => set({ weight })} />
        <div className={styles.pair}>
          {commandPace(catalog.engine).repeatsPrizes && (
            <Field label={t('Repeat')} hint={t('How many times the event fires (1 to 10).')}>
              <NumberInput
                value={draft.recurrence}
                min={recurrence.min}
                max={recurrence.max}
                suffix="×"
                onChange={(times) => set({ recurrence: times })}
              />
            </Field>
          )}
          <Field label={t('Delay after landing')}>
            <NumberInput
              value={draft.delayMs}
              scale={1000}
              min={delayMs.min / 1000}
              max={delayMs.max / 1000}
              step={0.5}
              suffix={t('seconds')}
              onChange={(ms) => set({ delayMs: ms })}
            />
          </Field>
        </div>
        <EntrySoundField value={draft.audioUploadId} onChange={(audioUploadId) => set({ audioUploadId })} />
      </SheetColumn>
    </LuckySheet>
  );
}
