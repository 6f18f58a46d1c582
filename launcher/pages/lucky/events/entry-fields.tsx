/*
 * Provides two form fields for an entry: its weight, and the sound played when it lands. Both are
 * controlled, so the value comes from the props and each change goes out through `onChange`. The
 * sound field adds a preview and an upload, and both a choice and a finished upload run through
 * the same function. It reads the user's sounds as already loaded, so it is exported only inside a
 * boundary that covers loading and failure.
 */
import { useId } from 'react';
import { useUserAudio } from '#launcher/data/media.ts';
import { soundName } from '#launcher/features/pickers/sounds/sound-words.ts';
import { usePreviewPlayer } from '#launcher/features/pickers/sounds/use-preview-player.ts';
import { useSoundUpload } from '#launcher/features/pickers/sounds/use-sound-upload.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { LoadBoundary } from '#launcher/kit/load-boundary.tsx';
import { QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import { LUCKY_ENTRY_BOUNDS } from '#shared/lucky/bounds.ts';
import styles from './events.module.css';

/**
 * The slider and the number box receive the same value and handler, so moving one moves the other
 * once the parent has stored the change.
 */
export function WeightField(props: { value: number; onChange: (weight: number) => void }) {
  const t = useT();
  const sliderId = useId();
  // The hint states the range in words, so a change to these bounds needs a change of that text
  // and its translations.
  const { min, max } = LUCKY_ENTRY_BOUNDS.weight;
  return (
    <Field label={t('Weight')} hint={t('0 to 100. Higher means likelier. 0 leaves it out.')}>
      <div className={styles.weight}>
        <Range id={sliderId} label={t('Weight')} min={min} max={max} {...props} />
        <NumberInput min={min} max={max} {...props} />
      </div>
    </Field>
  );
}

interface SoundProps {
  /** None: the built-in chime. */
  value: string | null | undefined;
  /**
   * Reports null for the chime, never the select's own value for it.
   */
  onChange: (soundId: string | null) => void;
}

/**
 * Marks the chime among the select's options, where a sound is otherwise identified by its id.
 */
const CHIME = '';

function LuckySoundField({ value, onChange }: SoundProps) {
  const t = useT();
  const sounds = useUserAudio().data;
  const player = usePreviewPlayer();
  // Undefined both when no sound is set and when the stored one is gone from the list. The hint
  // tells the two apart by looking at `value` as well, and the select shows the chime in either
  // case.
  const chosen = sounds.find(({ id }) => id === value);
  function choose(soundId: string): void {
    // Stopped first, so that a preview of the previous sound doesn't play on beside the new
    // choice.
    player.stop();
    onChange(soundId || null);
  }
  // A finished upload is chosen at once, without a second click in the select.
  const upload = useSoundUpload({ onUploaded: ({ id }) => choose(id) });
  const options = sounds.map(({ id, originalName }) => ({ value: id, label: soundName(originalName) }));

  return (
    <Field
      label={t('Sound when it lands')}
      side={
        <button type="button" disabled={upload.busy} onClick={upload.pick}>
          {upload.busy ? t('Uploading…') : t('Upload a sound')}
        </button>
      }
      error={upload.error}
      hint={
        value && !chosen
          ? t('This sound was deleted. The chime plays until you choose another.')
          : t(
              "Plays on stream when this one is picked, instead of the chime. Uses the widget's Sound switch and volume.",
            )
      }
    >
      <div className={styles.sound}>
        <Select
          options={[{ value: CHIME, label: t('Built-in chime') }, ...options]}
          value={chosen?.id ?? CHIME}
          onChange={choose}
        />
        {chosen && (
          <Button onClick={() => player.toggle(chosen.id, chosen.url)}>
            {player.playing ? t('Stop') : t('Play')}
          </Button>
        )}
      </div>
    </Field>
  );
}

/**
 * The hook that loads the sounds has to run below the boundary to be caught by it, hence the
 * separate inner component.
 */
export function EntrySoundField(props: SoundProps) {
  const t = useT();
  return (
    <LoadBoundary errorTitle={t("Couldn't load your sounds")} skeleton={<QsPanelLoading rows={1} />}>
      <LuckySoundField {...props} />
    </LoadBoundary>
  );
}
