import { useMutation, useQuery } from '@tanstack/react-query';
import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markStale, stableQuery, useSwitchWrite } from './query.ts';
import { queryClient } from './query-client.ts';
import { soundOverlapKeys, ttsKeys, webhookKeys } from './query-keys.ts';

export const ttsOpts = { settings: stableQuery(ttsKeys.settings, () => api.getTtsSettings()) };
export const useTtsSettings = () => useQuery(ttsOpts.settings);
export const useSetTtsEnabled = () =>
  useSwitchWrite((enabled) => api.setTtsEnabled(enabled), ttsKeys.settings);

export const webhookOpts = {
  settings: stableQuery(webhookKeys.settings, () => api.getWebhookMappingSettings()),
  mappings: stableQuery(webhookKeys.mappings, () => api.getWebhookMappings()),
  profiles: stableQuery(webhookKeys.profiles, () => api.getWebhookProfiles()),
};
export const useWebhookSettings = () => useQuery(webhookOpts.settings);
export const useWebhookMappings = () => useQuery(webhookOpts.mappings);
export const useWebhookProfiles = () => useQuery(webhookOpts.profiles);
export const useSetWebhookEnabled = () =>
  useSwitchWrite((enabled) => api.setWebhookMappingEnabled(enabled), webhookKeys.settings);

const soundOverlapOpts = {
  settings: stableQuery(soundOverlapKeys.settings, () => api.getSoundOverlapSettings()),
};
/** Shows at once. A value that wasn't saved stays in force, so the settings are refetched either way. */
export const useUpdateSoundOverlapSetting = () =>
  useMutation({
    mutationFn: async (change: { key: keyof SoundOverlapSettings; value: number | string }) =>
      unwrapIpc(await api.setSoundOverlapSetting(change)),
    async onMutate({ key, value }) {
      const { queryKey } = soundOverlapOpts.settings;
      await queryClient.cancelQueries({ queryKey });
      queryClient.setQueryData(queryKey, (settings) => settings && { ...settings, [key]: value });
    },
    onSettled: () => markStale(soundOverlapKeys.settings),
  });
const AGAIN_AFTER_MS = 30_000;
/** Only while somebody is signed in: each streamer has settings of their own. */
export const useSoundOverlapSettings = (isSignedIn = true) =>
  useQuery({
    ...soundOverlapOpts.settings,
    enabled: isSignedIn,
    // The stream needs the settings while the window is hidden, too.
    refetchInterval: ({ state }) => state.data === undefined && AGAIN_AFTER_MS,
    refetchIntervalInBackground: true,
  });
