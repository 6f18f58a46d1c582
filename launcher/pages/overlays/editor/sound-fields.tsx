/*
 * Lets an overlay's sound be chosen, its volume set and the two be heard together. `SoundFields`
 * holds no state and sends each change up as a patch. The library is read in `SoundPicker`, a
 * component of its own, so that the `LoadBoundary` around it can stand in for the picker alone.
 */
import { useUserAudio } from '#launcher/data/media.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { LoadBoundary } from '#launcher/kit/load-boundary.tsx';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import { useT } from '#launcher/kit/text.ts';
import { playOverlaySound } from '#scenes/overlays/sound.ts';
import type { OverlaySound } from '#shared/stream-overlays/clean.ts';
import { OvlIcon } from '../icons.tsx';
import styles from './fields.module.css';
import { PercentSlider } from './fields.tsx';

interface Props {
  hint: string;
  sound: OverlaySound | null;
  volume: number;
  /**
   * A patch has one of the two, so another sound, or none, leaves the volume as it was.
   */
  onChange: (patch: { sound: OverlaySound | null } | { volume: number }) => void;
}

/**
 * The volume and the button to listen are there only while a sound is chosen, since
 * `playOverlaySound` needs one.
 */
export function SoundFields({ hint, sound, volume, onChange }: Props) {
  const t = useT();
  return (
    <>
      <Field label={t('Sound')} hint={hint}>
        <LoadBoundary
          errorTitle={t("Couldn't load your sounds")}
          skeleton={<Skeleton width="100%" height={44} />}
        >
          <SoundPicker sound={sound} onChange={(next) => onChange({ sound: next })} />
        </LoadBoundary>
      </Field>
      {sound && (
        <div className={styles.withButton}>
          <VolumeSlider value={volume} onChange={(next) => onChange({ volume: next })} />
          <Button size="small" icon={<OvlIcon name="play" />} onClick={() => playOverlaySound(sound, volume)}>
            {t('Listen')}
          </Button>
        </div>
      )}
    </>
  );
}

export function VolumeSlider(slider: { value: number; onChange: (volume: number) => void }) {
  const t = useT();
  return <PercentSlider label={t('Volume')} limit={{ min: 0, max: 100 }} step={5} {...slider} />;
}

/**
 * The select hands back an option's value, which is looked up in `sounds` to get the whole sound.
 * The option for no sound has no match there and so comes out as null.
 */
function SoundPicker({
  sound,
  onChange,
}: {
  sound: OverlaySound | null;
  onChange: (sound: OverlaySound | null) => void;
}) {
  const t = useT();
  // Entries are brought into the shape of the chosen sound, so that the two can share a list. With
  // a and b in the library and c chosen, the options are a, b and c. The tip about adding sounds
  // goes by `library` alone, so it also shows while a removed sound is the only one listed.
  const library = useUserAudio().data.map(({ id, url, originalName }) => ({ id, url, name: originalName }));
  // A sound that has left the library stays on show until it is changed.
  const sounds = sound && !library.some(({ id }) => id === sound.id) ? [...library, sound] : library;
  return (
    <>
      <Select
        options={[
          { value: '', label: t('No sound') },
          ...sounds.map(({ id, name }) => ({ value: id, label: name })),
        ]}
        value={sound?.id ?? ''}
        onChange={(chosen) => onChange(sounds.find(({ id }) => id === chosen) ?? null)}
      />
      {library.length === 0 && (
        <small className={styles.aside}>{t('Add sounds in Darade & Vodire, then pick one here.')}</small>
      )}
    </>
  );
}
