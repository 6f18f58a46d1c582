/*
 * Edits how the wheel plays: spin timing and queue, what a result does to a running mute, and
 * sound. Everything shown is read from config.play, and every change goes out as a patch of one
 * setting. The four plain number settings share the slider helper, which ties limit, value,
 * readout and handler to a single field name.
 */
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { formatTenths } from '#launcher/kit/format.ts';
import { useT } from '#launcher/kit/text.ts';
import type { MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import { formatMuteSeconds } from '#shared/mute-wheel/spin.ts';
import type { PlayPatch } from '../draft.ts';
import { editWheel } from '../draft.ts';
import { ChoiceCards, PercentField, RangeField, Section } from './parts.tsx';

/**
 * Takes only the changed part of play. The sound switch and the volume each send a nested sound
 * patch with one field, so neither repeats the other's value.
 */
const edit = (play: PlayPatch) => editWheel({ play });
/**
 * Turns milliseconds into seconds before formatting: 4500 is passed on as 4.5, and the unit is
 * added after it.
 */
const tenthsOfSeconds = (ms: number) => `${formatTenths(ms / 1000)}s`;

export function MwSettingsTab({ config: { play } }: { config: MuteWheelConfig }) {
  const t = useT();
  // Works because each of these fields has the same name in LIMITS and in play. Steps are left to
  // the caller, as they are in the field's own unit: 500 for spinMs is half a second.
  const slider = (
    field: 'spinMs' | 'gapMs' | 'queueMax' | 'maxMuteSeconds',
    format: (n: number) => string,
  ) => ({
    limit: LIMITS[field],
    value: play[field],
    valueText: format(play[field]),
    // The computed key makes the patch match the slider: a move to 3000 on the spin length sends {
    // spinMs: 3000 }.
    onChange: (value: number) => edit({ [field]: value }),
  });
  return (
    <>
      <Section title={t('Spins')}>
        <RangeField label={t('Spin length')} step={500} {...slider('spinMs', tenthsOfSeconds)} />
        <RangeField
          label={t('Pause between spins')}
          hint={t('So each result can be read before the next spin.')}
          step={250}
          {...slider('gapMs', tenthsOfSeconds)}
        />
        <RangeField
          label={t('Most spins waiting')}
          hint={t('Past this, new spins are skipped until the queue moves.')}
          {...slider('queueMax', String)}
        />
      </Section>
      <Section title={t("When you're already muted")}>
        <ChoiceCards
          label={t("When you're already muted")}
          cards={[
            { value: 'add', name: t('Add time'), note: t('A new result is added to the time left.') },
            {
              value: 'longest',
              name: t('Keep the longest'),
              note: t('The timer keeps whichever is longer.'),
            },
            {
              value: 'replace',
              name: t('Restart the timer'),
              note: t('The timer starts again at the new result.'),
            },
          ]}
          value={play.stacking}
          onChange={(stacking) => edit({ stacking })}
        />
        <RangeField
          label={t('Longest mute')}
          hint={t('The timer never goes past this.')}
          step={10}
          {...slider('maxMuteSeconds', formatMuteSeconds)}
        />
      </Section>
      <Section title={t('Sound')}>
        <Switch
          label={t('Spin sounds')}
          detail={t('Soft ticks and a chime, played by the browser source.')}
          on={play.sound.enabled}
          onChange={(enabled) => edit({ sound: { enabled } })}
        />
        <PercentField
          label={t('Volume')}
          limit={LIMITS.volume}
          value={play.sound.volume}
          onChange={(volume) => edit({ sound: { volume } })}
        />
      </Section>
    </>
  );
}
