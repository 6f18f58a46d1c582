/*
 * Declares requests that read and write three preferences: the language, the audio output and the
 * region. They come in pairs, a reader without arguments and a writer whose answer can be typed as
 * a refusal. No push announces a change here.
 */
import type { AudioOutputPreference, SettingsRefusal, SettingsResult } from '../app/settings.ts';
import type { Locale } from '../locales.ts';
import type { IpcResult } from '../result.ts';
import { answers, request, unchecked } from './row.ts';

/**
 * setAudioOutput takes its two values by position, and both have the same type, so swapped
 * arguments would still compile. Null is a permitted value there and for the region.
 */
export const settingsRows = {
  GET_APP_LANGUAGE: request(
    'settings:get-language',
    'getAppLanguage',
    [],
    answers<IpcResult<{ language: Locale }>>(),
  ),
  SET_APP_LANGUAGE: request(
    'settings:set-language',
    'setAppLanguage',
    [unchecked<Locale>()],
    answers<SettingsResult>(),
  ),
  GET_AUDIO_OUTPUT: request(
    'settings:get-audio-output',
    'getAudioOutput',
    [],
    answers<IpcResult<AudioOutputPreference>>(),
  ),
  SET_AUDIO_OUTPUT: request(
    'settings:set-audio-output',
    'setAudioOutput',
    [unchecked<string | null>(), unchecked<string | null>()],
    answers<SettingsResult>(),
  ),
  GET_TIKTOK_REGION: request(
    'settings:get-tiktok-region',
    'getTikTokRegion',
    [],
    answers<IpcResult<{ region: string | null }>>(),
  ),
  SET_TIKTOK_REGION: request(
    'settings:set-tiktok-region',
    'setTikTokRegion',
    [unchecked<string | null>()],
    answers<IpcResult<{ success: true }> | SettingsRefusal>(),
  ),
};
