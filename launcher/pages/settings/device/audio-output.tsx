/*
 * Lets the user pick the output device for sounds and try it with a test sound. Two sources are
 * joined on each render: the outputs found on this PC, listed again whenever one is plugged in or
 * out, and the stored preference. A new pick goes through outputChoice, which saves it and then
 * applies it, and until that settles the pending value is shown in place of the stored one. A
 * chosen device that isn't listed stays in the select, marked as unavailable.
 */
import { useEffect, useState } from 'react';
import { useAudioOutput } from '#launcher/data/audio-output.ts';
import { saveAudioOutput } from '#launcher/data/settings.ts';
import type { AudioOutputDevice } from '#launcher/features/sound/audio-output.ts';
import { listAudioOutputDevices, setConfiguredAudioOutput } from '#launcher/features/sound/audio-output.ts';
import { playConnectSound } from '#launcher/features/sound/connection/connection-sounds.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { tCount, useLocale, useT } from '#launcher/kit/text.ts';
import type { AudioOutputPreference } from '#shared/app/settings.ts';
import { SettingsIcon } from '../icons.ts';
import { Note, SettingRow, Wording } from '../parts.tsx';
import { trackedChoice } from '../saves.ts';
import styles from './device.module.css';

/**
 * A null id means the system's own output. The label is stored beside the id so that a device can
 * still be named once it is unplugged.
 */
const SYSTEM_DEFAULT: AudioOutputPreference = { deviceId: null, label: null };

const outputChoice = trackedChoice('audio', async (output: AudioOutputPreference) => {
  // Saving comes first: if it rejects, the next line doesn't run and sounds stay on the device
  // they had, as the error note says.
  await saveAudioOutput(output);
  setConfiguredAudioOutput(output.deviceId);
});

/**
 * Goes by the label alone: "USB Headset" gets the head icon, "Monitor" the speaker.
 */
const deviceIcon = (name: string) => (
  <SettingsIcon name={/head(phone|set)/i.test(name) ? 'head' : 'speaker'} />
);

/** The outputs that are plugged in; null until they have been listed. */
function useOutputDevices(): AudioOutputDevice[] | null {
  const [devices, setDevices] = useState<AudioOutputDevice[] | null>(null);
  const locale = useLocale();
  // biome-ignore lint/correctness/useExhaustiveDependencies: nameless outputs are named in the current language.
  useEffect(() => {
    // Listings can overlap when devices change quickly. If call 1 is still running as call 2
    // starts, `newest` is 2, so a late answer to call 1 fails the check (1 is not 2) and can't
    // overwrite the newer list.
    let newest = 0;
    async function list() {
      const mine = ++newest;
      const found = await listAudioOutputDevices();
      if (mine === newest) setDevices(found);
    }
    void list();
    // `mediaDevices` is undefined in an insecure context; the outputs are then listed once,
    // without following changes.
    navigator.mediaDevices?.addEventListener('devicechange', list);
    return () => navigator.mediaDevices?.removeEventListener('devicechange', list);
  }, [locale]);
  return devices;
}

/** The device on which every sound plays. */
export function AudioOutput() {
  const t = useT();
  const listed = useOutputDevices();
  const devices = listed ?? [];
  const stored = useAudioOutput() ?? SYSTEM_DEFAULT;
  const { pending, error } = useObservable(outputChoice.state);
  // The pending pick wins, so the select shows it at once; when a save fails, the stored device
  // shows again.
  const chosen = pending?.value ?? stored;
  const find = (id: string | null) => devices.find(({ deviceId }) => deviceId === id);
  // Nothing counts as missing before the first listing is in, or the warning would flash on
  // opening. The system default has a null id, so it is never missing either.
  const missingId = listed && !find(chosen.deviceId) ? chosen.deviceId : null;

  const options = devices.map(({ deviceId, label }) => ({ value: deviceId, label, icon: deviceIcon(label) }));
  if (missingId) {
    const label = t('{device} (currently unavailable)', {
      device: chosen.label ?? t('Previously selected device'),
    });
    options.unshift({ value: missingId, label, icon: <SettingsIcon name="warn" /> });
  }
  // Added last to end up first: with one missing and two connected devices the order is system
  // default, missing, then the two.
  options.unshift({ value: '', label: t('System default'), icon: <SettingsIcon name="speaker" /> });

  return (
    <div className={styles.setting} data-missing={missingId ? true : undefined}>
      <SettingRow
        className={styles.output}
        title={t('Where sounds play')}
        hint={t('Gift sounds and text to speech')}
      >
        <Button look="link" size="small" icon={<SettingsIcon name="play" />} onClick={playConnectSound}>
          {t('Test sound')}
        </Button>
      </SettingRow>
      <Select
        label={t('Audio output')}
        options={options}
        value={chosen.deviceId ?? ''}
        invalid={Boolean(error)}
        onChange={(id) => outputChoice.choose({ deviceId: id || null, label: find(id)?.label ?? null })}
      />
      {error ? (
        <Note icon="warn" tone="bad">
          <Wording
            long={t('Could not save audio output · kept this one')}
            short={t('Could not save · kept this')}
          />
        </Note>
      ) : missingId ? (
        <Note tone="warn">{t('Unplugged · plug it back in or pick another')}</Note>
      ) : (
        <Note>
          {chosen.deviceId
            ? t('Saved on this PC only')
            : tCount(devices.length, 'Follows Windows · 1 output', 'Follows Windows · {count} outputs')}
        </Note>
      )}
    </div>
  );
}
