/*
 * Edits one challenge: its text, weight and sound. The fields patch a local draft, which also goes
 * to useKeptDraft, and the parent hears of it only through onSave. Saving, by button or Enter, is
 * refused while the cleaned text is empty.
 */
import type { KeyboardEvent } from 'react';
import { useRef, useState } from 'react';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { LUCKY_ENTRY_BOUNDS } from '#shared/lucky/bounds.ts';
import type { LuckyChallengeEntry } from '#shared/lucky/records.ts';
import type { Place } from '../kept-drafts.ts';
import { keptChallenge, keptFor } from '../kept-drafts.ts';
import { LuckySheet } from '../lucky-sheet.tsx';
import { cleanLabel } from './entries.ts';
import { EntrySoundField, WeightField } from './entry-fields.tsx';

interface Props {
  place: Place;
  entry: LuckyChallengeEntry;
  isNew: boolean;
  onSave: (entry: LuckyChallengeEntry) => void;
  onClose: () => void;
}

export function ChallengeForm({ place, entry, isNew, onSave, onClose }: Props) {
  const t = useT();
  const textRef = useRef<HTMLInputElement>(null);
  // A kept draft for this place wins over the entry. Without one, the draft is the entry object
  // itself, which the comparison below relies on.
  const [draft, setDraft] = useState(() => keptFor(keptChallenge, place)?.draft ?? entry);
  // Compared by reference: set makes a new object each time, so an edit counts as a change even if
  // the user types the old text back.
  useKeptDraft(keptChallenge, { ...place, entry, draft }, draft !== entry);
  // The message also requires the label to be empty still. It goes away once there is text and
  // returns if the text is cleared.
  const [wasRefused, setRefused] = useState(false);
  // The updater form patches the latest draft, so two changes made before the next render are both
  // kept.
  const set = (patch: Partial<LuckyChallengeEntry>) => setDraft((before) => ({ ...before, ...patch }));
  // This cleaned text decides whether saving is allowed and is what gets saved, while the field
  // goes on showing the text as typed.
  const label = cleanLabel(draft.label);
  const save = () => (label ? onSave({ ...draft, label }) : setRefused(true));

  // Lets only a real Enter press save. While an input method is composing, Enter confirms the
  // characters being entered, so it must not submit the form.
  function saveOnEnter(event: KeyboardEvent): void {
    if (event.type !== 'keydown' || event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    // Or the key would press the button that gets the focus back.
    event.preventDefault();
    save();
  }

  return (
    <LuckySheet
      title={isNew ? t('Add challenge') : t('Edit challenge')}
      icon="spark"
      layout="form"
      error={wasRefused && !label ? t('Describe the challenge first.') : null}
      initialFocus={textRef}
      onClose={onClose}
      buttons={
        <>
          <Button look="quiet" onClick={onClose}>
            {t('Cancel')}
          </Button>
          <Button look="primary" onClick={save}>
            {isNew ? t('Add challenge') : t('Done')}
          </Button>
        </>
      }
    >
      <Field label={t('Challenge')} hint={t('Something you do on stream. Never a reward for a viewer.')}>
        <TextInput
          ref={textRef}
          value={draft.label}
          placeholder={t('10 star jumps')}
          maxLength={LUCKY_ENTRY_BOUNDS.labelMaxLength}
          autoComplete="off"
          onChange={(text) => set({ label: text })}
          onKey={saveOnEnter}
        />
      </Field>
      <WeightField value={draft.weight} onChange={(weight) => set({ weight })} />
      <EntrySoundField value={draft.audioUploadId} onChange={(audioUploadId) => set({ audioUploadId })} />
    </LuckySheet>
  );
}
