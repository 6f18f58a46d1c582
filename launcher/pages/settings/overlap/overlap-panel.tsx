/*
 * Lets the user choose how gift sounds share the speakers, and tune the chosen mode. The settings
 * come from one query; each control sends a single key and value through set, which applies the
 * change locally, saves it, and then lets the query refresh. Hear and Tuning both read the same
 * settings object, so the drawing follows a choice as soon as the applied change reaches the
 * query. In the mode that plays everything there is nothing to tune, and Tuning isn't shown.
 */
import type { ComponentProps } from 'react';
import { useSoundOverlapSettings } from '#launcher/data/effects.ts';
import { markStale } from '#launcher/data/query.ts';
import { soundOverlapKeys } from '#launcher/data/query-keys.ts';
import type { OverlapChange } from '#launcher/data/settings.ts';
import { applyOverlapSetting, OVERLAP_DEFAULTS, saveOverlapSetting } from '#launcher/data/settings.ts';
import { Card } from '#launcher/kit/card.tsx';
import { RadioTiles } from '#launcher/kit/fields/radio-tiles.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { SettingsIcon } from '../icons.ts';
import { Group, Note, Wording } from '../parts.tsx';
import { settingsSaves, track } from '../saves.ts';
import { Hear } from './hear.tsx';
import styles from './overlap.module.css';
import { Slider } from './slider.tsx';

/**
 * The order matters: the change is applied before the save is awaited, so the controls needn't
 * wait for it, and the refresh comes last, when the stored value can be read back. If the awaited
 * save throws, the refresh is not reached.
 */
async function set(change: OverlapChange): Promise<void> {
  applyOverlapSetting(change);
  // Each setting is tracked under its own key, such as "overlap:mode", so changes to two settings
  // are separate entries.
  await track(`overlap:${change.key}`, () => saveOverlapSetting(change));
  // A read between two saves would take the waiting choice back.
  if (settingsSaves.state.get().status !== 'saving') markStale(soundOverlapKeys.settings);
}

/** How the sounds of gift events share the speakers. */
export function OverlapPanel({ gifts }: { gifts: readonly Gift[] }) {
  const t = useT();
  // Until the settings have loaded, the panel shows the defaults, so the controls and the drawing
  // have values to work with from the first render.
  const settings = useSoundOverlapSettings().data ?? OVERLAP_DEFAULTS;
  // The const assertion keeps each value and icon a literal. As plain strings they would no longer
  // fit the mode setting or the icon names.
  const modes = [
    {
      value: 'off',
      icon: 'layers',
      title: t('Play them all'),
      detail: `${t('All play, layered')} · ${t('Default')}`,
    },
    { value: 'bouncer', icon: 'door', title: t('Limit how many'), detail: t('Only a few at once') },
    { value: 'priority', icon: 'crown', title: t('Big sounds win'), detail: t('Big gifts cut through') },
    { value: 'cooldown', icon: 'timer', title: t('Space them out'), detail: t('A gap between sounds') },
  ] as const;

  return (
    <Card>
      <Group
        icon="waves"
        title={t('When gifts pile up')}
        lede={t('How sounds share the room when lots fire at once')}
        scope="account"
        className={styles.panel}
      >
        <RadioTiles
          label={t('Sound overlap')}
          className={styles.modes}
          value={settings.mode}
          onChange={(value) => set({ key: 'mode', value })}
          options={modes.map(({ value, icon, title, detail }) => ({
            value,
            content: (
              <>
                <SettingsIcon name={icon} size={20} />
                <span>
                  <b className="ellipsis">{title}</b> <small className="two-lines">{detail}</small>
                </span>
              </>
            ),
          }))}
        />
        <Hear settings={settings} gifts={gifts} />
        {settings.mode !== 'off' && (
          <div key={settings.mode} className={styles.tuning}>
            <Tuning settings={settings} />
          </div>
        )}
        <Note icon="info" className={styles.note}>
          <Wording
            long={t('Jumpscares and chat text to speech are never affected.')}
            short={t('Jumpscares and TTS are never affected.')}
          />
        </Note>
      </Group>
    </Card>
  );
}

/**
 * The panel keys the wrapper around this by mode, so a change of mode mounts it anew. Without that
 * key, React would reuse the Slider in the same place, and a value still being dragged could show
 * up under another setting.
 */
function Tuning({ settings }: { settings: SoundOverlapSettings }) {
  const t = useT();
  // Ties the value shown and the value saved to one key, so a slider can't read one setting and
  // write another. Only the numeric settings are allowed as keys.
  const slider = (key: 'bouncer_max' | 'priority_default' | 'cooldown_ms') => ({
    value: settings[key],
    onCommit: (value: number) => set({ key, value }),
  });

  // A limit of 1 is the lowest on offer, and it means that each new sound either stops the current
  // one or is dropped.
  if (settings.mode === 'bouncer') {
    return (
      <>
        <Slider label={t('Most sounds at once')} min={1} max={10} {...slider('bouncer_max')} />
        <Choice
          label={t('When the limit is hit')}
          options={[
            { value: 'stop-oldest', label: t('Stop the oldest') },
            { value: 'drop-new', label: t('Drop the new one') },
          ]}
          value={settings.bouncer_overflow}
          onChange={(value) => set({ key: 'bouncer_overflow', value })}
        />
      </>
    );
  }
  if (settings.mode === 'priority') {
    return (
      <>
        <Slider
          label={t('Starting priority for new gift events')}
          min={0}
          max={100}
          scale="bands"
          {...slider('priority_default')}
        />
        <Choice
          label={t('A smaller sound lands during a bigger one')}
          options={[
            { value: 'duck', label: t('Play it quietly') },
            { value: 'skip', label: t('Skip it') },
          ]}
          value={settings.priority_overlap}
          onChange={(value) => set({ key: 'priority_overlap', value })}
        />
      </>
    );
  }
  // What remains is the cooldown mode, since the panel doesn't render this for "off". The value is
  // in milliseconds, and steps of 100 match the single decimal that the seconds are written with:
  // 1300 reads as 1.3.
  return (
    <>
      <Slider
        label={t('Gap between sounds')}
        min={0}
        max={5000}
        step={100}
        scale="seconds"
        {...slider('cooldown_ms')}
      />
      <Choice
        label={t('Keep the gap between')}
        options={[
          { value: 'same-sound', label: t('The same sound') },
          { value: 'category', label: t('Any two sounds') },
        ]}
        value={settings.cooldown_scope}
        onChange={(value) => set({ key: 'cooldown_scope', value })}
      />
    </>
  );
}

/**
 * A labelled Segmented. The visible label is hidden from screen readers because the same text also
 * goes to Segmented as a prop. The type parameter carries the options' literal values through to
 * onChange, so set receives a valid choice.
 */
const Choice = <V extends string>(props: ComponentProps<typeof Segmented<V>>) => (
  <div className={styles.choice}>
    <span aria-hidden>{props.label}</span>
    <Segmented size="small" {...props} />
  </div>
);
