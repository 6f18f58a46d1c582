import type { AudioOutputPreference } from '#shared/app/settings.ts';
import type { Locale } from '#shared/locales.ts';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { parseSoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { writePush } from './push-bindings.ts';
import { markStale, refetched } from './query.ts';
import { bannerOverlayKeys, liveKeys, soundOverlapKeys, systemKeys } from './query-keys.ts';

// These writes are made for a save queue: they reject on failure and show no toast.

export async function saveLanguage(locale: Locale): Promise<void> {
  unwrapIpc(await api.setAppLanguage(locale));
  // The service names the banner's cards in the language that the last heartbeat told.
  void api.retryConnection().then(() => markStale(bannerOverlayKeys.all));
}

export async function saveAudioOutput(output: AudioOutputPreference): Promise<void> {
  unwrapIpc(await api.setAudioOutput(output.deviceId, output.label));
  writePush(systemKeys.audioOutput, output);
}

export async function saveNormalizeNicknames(on: boolean): Promise<void> {
  unwrapIpc(await api.setNormalizeNicknames(on));
  await refetched(liveKeys.nicknameSettings);
}

export async function saveStripEmoji(on: boolean): Promise<void> {
  unwrapIpc(await api.setStripEmoji(on));
  await refetched(liveKeys.nicknameSettings);
}

export const OVERLAP_DEFAULTS = parseSoundOverlapSettings({});

export type OverlapChange = {
  [K in keyof SoundOverlapSettings]: { key: K; value: SoundOverlapSettings[K] };
}[keyof SoundOverlapSettings];

/** Puts a value in force for the controls and the live player, whether or not it gets saved. */
export const applyOverlapSetting = ({ key, value }: OverlapChange): void =>
  writePush(soundOverlapKeys.settings, (settings = OVERLAP_DEFAULTS) => ({ ...settings, [key]: value }));

export async function saveOverlapSetting(change: OverlapChange): Promise<void> {
  unwrapIpc(await api.setSoundOverlapSetting(change));
}

/** Empties the HTTP cache, then reloads the window even if that failed. */
export async function runClearCache(): Promise<void> {
  await api.clearCache().catch(() => {});
  location.reload();
}
