/*
 * Offers the optional parts of a webhook: a sound from the user's library, its volume and repeat,
 * and a wait between sends. Values come from the editor's draft and go back through `set`, one
 * field at a time.
 */
import { useQuery } from '@tanstack/react-query';
import { mediaOpts } from '#launcher/data/media.ts';
import { Question } from '#launcher/features/rules/editor-frame.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './editor.module.css';
import { Label } from './parts.tsx';
import { SoundList } from './sound-list.tsx';
import type { Editor } from './use-editor.ts';
import { WaitField } from './wait-field.tsx';

export function ExtrasQuestion({ editor: { draft, set }, event }: { editor: Editor; event: string }) {
  const t = useT();
  const library = useQuery(mediaOpts.userAudio);
  // Stays falsy until the library has loaded, and when the picked sound isn't in it. The controls
  // for the sound are then left out, but the draft keeps its values.
  const hasSound = library.data?.some(({ id }) => id === draft.audioUploadId);
  // The draft stores a fraction and the slider whole percents. Rounding is needed because 0.29 *
  // 100 comes out just under 29.
  const percent = Math.round(draft.volume * 100);
  // Repeating applies to combos, so its toggle needs the gift trigger as well as a sound.
  return (
    <Question n={3} title={t('Extras')} sub={t('Optional')}>
      <Label title={t('Also play a sound')} sub={t('on this PC · from your sounds')} />
      <SoundList
        library={library}
        value={draft.audioUploadId}
        onPick={(audioUploadId) => set({ audioUploadId })}
      />
      {hasSound && (
        <Range
          label={t('Volume')}
          value={percent}
          valueText={t('{value}%', { value: percent })}
          onChange={(value) => set({ volume: value / 100 })}
        >
          {t('{value}%', { value: percent })}
        </Range>
      )}
      {hasSound && draft.trigger === 'gift' && (
        <Label title={t('Repeat on combo')} sub={t('Plays again for every gift in a combo')}>
          <Toggle
            label={t('Repeat sound on combo')}
            on={draft.repeatSoundOnCombo}
            onChange={(repeatSoundOnCombo) => set({ repeatSoundOnCombo })}
          />
        </Label>
      )}
      <hr className={styles.rule} />
      <WaitField
        value={draft.cooldownMs}
        help={t('{event} that comes sooner is skipped. Up to 24 hours.', { event })}
        onChange={(cooldownMs) => set({ cooldownMs })}
      />
    </Question>
  );
}
