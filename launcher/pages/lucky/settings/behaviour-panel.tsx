/*
 * Edits how plays queue up and when their event fires. The panel holds no copy of the config: it
 * shows what it is given, and each control reports a patch with just its own field, which the
 * owner has to merge. The numeric limits come from the shared bounds, so hints and inputs agree.
 */
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { useT } from '#launcher/kit/text.ts';
import type { LuckyPlayConfig } from '#shared/lucky/play-config.ts';
import { LUCKY_PLAY_CONFIG_BOUNDS as BOUNDS } from '#shared/lucky/play-config.ts';
import styles from './settings.module.css';

interface Props {
  config: LuckyPlayConfig;
  onChange: (patch: Partial<LuckyPlayConfig>) => void;
}

/**
 * The gap is stored in milliseconds but shown in seconds, so its limits are divided by 1000 for
 * both the hint and the input.
 */
const GAP_SECONDS = { min: BOUNDS.gapMs.min / 1000, max: BOUNDS.gapMs.max / 1000 };

export function LuckyBehaviourPanel({ config, onChange }: Props) {
  const t = useT();
  const format = useNumberFormat();
  const isInstant = config.overflow === 'instant';
  // Builds the props that the number fields share. `name` is limited to the keys of the bounds,
  // and values are committed on leaving the field, so half-typed numbers aren't passed on.
  const number = (name: keyof typeof BOUNDS) => ({
    value: config[name],
    commitOnLeave: true,
    // The computed key makes the patch: for `maxQueue` and 5 it is `{ maxQueue: 5 }`.
    onChange: (value: number) => onChange({ [name]: value }),
  });
  // The backlog field is there only for instant overflow; hiding it leaves its value in the
  // config, so it comes back unchanged. `gapMs` goes in unconverted: with a scale of 1000, 1500
  // reads as 1.5 seconds, in steps of 0.1.
  return (
    <div className={styles.form}>
      <Field
        label={t('Max queue')}
        hint={t('Plays that can wait their turn ({min} to {max}).', BOUNDS.maxQueue)}
      >
        <NumberInput {...number('maxQueue')} {...BOUNDS.maxQueue} />
      </Field>
      <Field
        label={t('When the queue is full')}
        hint={
          isInstant
            ? t(
                'Extra gift plays fire their event without the animation. Follows, shares and likes are dropped.',
              )
            : t('Extra plays are dropped and logged.')
        }
      >
        <Segmented
          label={t('When the queue is full')}
          options={[
            { value: 'instant', label: t('Fire instantly') },
            { value: 'drop', label: t('Drop') },
          ]}
          value={config.overflow}
          onChange={(overflow) => onChange({ overflow })}
        />
      </Field>
      {isInstant && (
        <Field
          label={t('Max instant backlog')}
          hint={t('Instant fires waiting at once ({min} to {max}).', BOUNDS.maxInstantBacklog)}
        >
          <NumberInput {...number('maxInstantBacklog')} {...BOUNDS.maxInstantBacklog} />
        </Field>
      )}
      <Field
        label={t('Gap between plays')}
        hint={t('Seconds, {min} to {max}.', { min: format(GAP_SECONDS.min), max: format(GAP_SECONDS.max) })}
      >
        <NumberInput {...number('gapMs')} {...GAP_SECONDS} scale={1000} step={0.1} />
      </Field>
      <Field label={t('Fire the event')}>
        <Segmented
          label={t('Fire the event')}
          options={[
            { value: 'land', label: t('When it lands') },
            { value: 'start', label: t('Immediately') },
          ]}
          value={config.fireOn}
          onChange={(fireOn) => onChange({ fireOn })}
        />
      </Field>
      <Switch
        label={t('Fast mode')}
        detail={t('Speeds plays up when the queue gets long.')}
        on={config.fastMode}
        onChange={(fastMode) => onChange({ fastMode })}
      />
    </div>
  );
}
