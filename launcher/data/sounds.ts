import { queryOptions, useMutation, useSuspenseQuery } from '@tanstack/react-query';
import type { JumpscareDisplayMode } from '#shared/app/scare-window.ts';
import type { Change, New } from '#shared/channels/records.ts';
import type { JumpscareMapping, JumpscareShowRequest, SoundboardMapping } from '#shared/rules/effects.ts';
import { api } from './api.ts';
import { unwrapIpc } from './ipc-error.ts';
import { markStale, stableQuery, useWrite } from './query.ts';
import { jumpscareKeys, soundboardKeys } from './query-keys.ts';

const soundboardOpts = {
  settings: stableQuery(soundboardKeys.settings, () => api.getSoundboardSettings()),
  mappings: stableQuery(soundboardKeys.mappings, () => api.getSoundboardMappings()),
};
export const useSoundboardSettings = () => useSuspenseQuery(soundboardOpts.settings);
export const useSoundboardMappings = () => useSuspenseQuery(soundboardOpts.mappings);

export const useSetSoundboardEnabled = () =>
  useWrite((enabled: boolean) => api.setSoundboardEnabled(enabled), soundboardKeys.settings);
export const useCreateSoundboardMapping = () =>
  useWrite(
    (mapping: New<SoundboardMapping>) => api.createSoundboardMapping(mapping),
    soundboardKeys.mappings,
  );
export const useUpdateSoundboardMapping = () =>
  useWrite(
    (change: Change<SoundboardMapping>) => api.updateSoundboardMapping(change),
    soundboardKeys.mappings,
  );
export const useDeleteSoundboardMapping = () =>
  useWrite((id: string) => api.deleteSoundboardMapping(id), soundboardKeys.mappings);

const jumpscareOpts = {
  settings: stableQuery(jumpscareKeys.settings, () => api.getJumpscareSettings()),
  /** The whole answer; the hooks below select from it. */
  mappings: stableQuery(jumpscareKeys.mappings, () => api.getJumpscareMappings()),
  displayMode: stableQuery(jumpscareKeys.displayMode, () => api.getJumpscareDisplayMode()),
};
export const useJumpscareSettings = () => useSuspenseQuery(jumpscareOpts.settings);
export const useJumpscareMappings = () =>
  useSuspenseQuery(queryOptions({ ...jumpscareOpts.mappings, select: ({ mappings }) => mappings }));
/** The account's image usage; null when the service doesn't report it. */
export const useImageUsage = () =>
  useSuspenseQuery(queryOptions({ ...jumpscareOpts.mappings, select: ({ images }) => images }));
export const useJumpscareDisplayMode = () => useSuspenseQuery(jumpscareOpts.displayMode);

export const useSetJumpscareEnabled = () =>
  useWrite((enabled: boolean) => api.setJumpscareEnabled(enabled), jumpscareKeys.settings);
export const useSetJumpscareDisplayMode = () =>
  useWrite((mode: JumpscareDisplayMode) => api.setJumpscareDisplayMode(mode), jumpscareKeys.displayMode);
export const useCreateJumpscareMapping = () =>
  useWrite((mapping: New<JumpscareMapping>) => api.createJumpscareMapping(mapping), jumpscareKeys.mappings);
export const useUpdateJumpscareMapping = () =>
  useWrite((change: Change<JumpscareMapping>) => api.updateJumpscareMapping(change), jumpscareKeys.mappings);
export const useDeleteJumpscareMapping = () =>
  useWrite((id: string) => api.deleteJumpscareMapping(id), jumpscareKeys.mappings);
export const useTestJumpscare = () => useWrite((scare: JumpscareShowRequest) => api.testJumpscare(scare));

export const usePickJumpscareMedia = () =>
  useMutation({
    mutationFn: async () => unwrapIpc(await api.pickJumpscareMedia()),
    // That query also holds the image usage.
    onSuccess: () => markStale(jumpscareKeys.mappings),
    // The page has its own texts for a cancelled picker and an oversized image.
    meta: { showsOwnErrors: true },
  });
