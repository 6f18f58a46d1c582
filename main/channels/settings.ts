/*
 * Answers the channels for the app's language, the sound output and the TikTok region. Each setter
 * checks its value first and refuses a wrong one with a code of its own, before anything is
 * stored. Language and sound output then go to the local settings, while the region goes to
 * `region`, whose own answer is returned.
 */
import type { AudioOutputPreference } from '#shared/app/settings.ts';
import { refuseSetting } from '#shared/app/settings.ts';
import type { settingsRows } from '#shared/channels/settings.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { isTikTokRegion } from '#shared/live/tiktok-regions.ts';
import { isLocale } from '#shared/locales.ts';
import { ok } from '#shared/result.ts';
import type { LocalSettings } from '../app/local-settings.ts';
import type { GiftRegion } from '../live/go-live/gift-region.ts';

/**
 * Both limits are inclusive: an id of 2048 characters passes, one of 2049 doesn't.
 */
const MAX_DEVICE_ID = 2048;
const MAX_DEVICE_LABEL = 512;

/** Null for an invalid choice. A label needs a device. */
function audioOutput(deviceId: unknown, label: unknown): AudioOutputPreference | null {
  // An empty id is no device; the choice of none is written as null.
  const isDevice = typeof deviceId === 'string' && deviceId !== '' && deviceId.length <= MAX_DEVICE_ID;
  const isLabel = typeof label === 'string' && label.length <= MAX_DEVICE_LABEL;
  // `('speakers', null)` passes here. `(null, 'Speakers')` fails here and on the next line, so it
  // ends as null.
  if (isDevice && (isLabel || label === null)) return { deviceId, label };
  return deviceId === null && label === null ? { deviceId, label } : null;
}

interface Operations {
  settings: LocalSettings;
  region: GiftRegion;
}

export const settingsChannels = ({ settings, region }: Operations): HandlersOf<typeof settingsRows> => ({
  GET_APP_LANGUAGE: () => ok({ language: settings.getAppLanguage() }),
  async SET_APP_LANGUAGE(language) {
    if (!isLocale(language)) return refuseSetting('INVALID_LANGUAGE', 'Invalid app language');
    await settings.setAppLanguage(language);
    return ok({ success: true });
  },

  GET_AUDIO_OUTPUT: () => ok(settings.getAudioOutputPreference()),
  async SET_AUDIO_OUTPUT(deviceId, label) {
    const output = audioOutput(deviceId, label);
    if (!output) return refuseSetting('INVALID_AUDIO_OUTPUT', 'Invalid audio output device');
    // Waiting here means that success is reported only once the settings have taken the value; a
    // rejection goes to the caller instead.
    await settings.setAudioOutputPreference(output);
    return ok({ success: true });
  },

  GET_TIKTOK_REGION: region.read,
  async SET_TIKTOK_REGION(code) {
    // Null skips the check and is passed on as a choice of its own.
    if (code !== null && !isTikTokRegion(code))
      return refuseSetting('INVALID_REGION', 'Invalid TikTok region');
    return region.change(code);
  },
});
