/*
 * Loads and changes the soundboard and jumpscare rules and their switches. Both kinds of rule
 * share `ruleWrites`, which is told how to find and edit the rules inside the cached answer: the
 * soundboard's answer is the list itself, while the jumpscares' list sits in an object beside the
 * image usage. The reading hooks suspend, so a component that uses them renders with data in hand.
 */
import { queryOptions, useMutation, useSuspenseQuery } from '@tanstack/react-query';
import type { JumpscareDisplayMode } from '#shared/app/scare-window.ts';
import type { JumpscareMapping, JumpscareShowRequest, SoundboardMapping } from '#shared/rules/effects.ts';
import { api } from './api.ts';
import { markStale, stableQuery, useSettingWrite, useWrite } from './query.ts';
import { jumpscareKeys, soundboardKeys } from './query-keys.ts';
import { ruleWrites } from './saving/rule-writes.ts';

export const soundboardOpts = {
  settings: stableQuery(soundboardKeys.settings, () => api.getSoundboardSettings()),
  mappings: stableQuery(soundboardKeys.mappings, () => api.getSoundboardMappings()),
};
export const useSoundboardMappings = () => useSuspenseQuery(soundboardOpts.mappings);

/** The home page has these switches, and its first screen doesn't load the save queue. */
const useSwitch = (kind: 'soundboard' | 'jumpscares') =>
  useMutation({
    // The module is fetched on the first switch and reused afterwards. Both switches thus share
    // its one save queue, where `kind` tells them apart.
    mutationFn: async (enabled: boolean) => (await import('./sound-switches.ts')).switchSounds(kind, enabled),
  });

export const useSetSoundboardEnabled = () => useSwitch('soundboard');
export const soundboardWrites = ruleWrites<SoundboardMapping>({
  key: soundboardOpts.mappings.queryKey,
  // `change` takes the list and returns the new one; as the cached answer is the bare list,
  // nothing needs to be wrapped again.
  edit: (rules, change) => change(rules),
  rules: (rules) => rules,
  read: () => api.getSoundboardMappings(),
  create: (mapping) => api.createSoundboardMapping(mapping),
  update: (change) => api.updateSoundboardMapping(change),
  remove: (id) => api.deleteSoundboardMapping(id),
  stale: () => [soundboardKeys.mappings],
});

export const jumpscareOpts = {
  settings: stableQuery(jumpscareKeys.settings, () => api.getJumpscareSettings()),
  /** The whole answer; the hooks below select from it. */
  mappings: stableQuery(jumpscareKeys.mappings, () => api.getJumpscareMappings()),
  displayMode: stableQuery(jumpscareKeys.displayMode, () => api.getJumpscareDisplayMode()),
};
/**
 * Shares one request and one cache entry with `useImageUsage`. `select` shapes only what the hook
 * returns, so the cache keeps the whole answer that `jumpscareWrites` edits.
 */
export const useJumpscareMappings = () =>
  useSuspenseQuery(queryOptions({ ...jumpscareOpts.mappings, select: ({ mappings }) => mappings }));
/** The account's image usage; null when the service doesn't report it. */
export const useImageUsage = () =>
  useSuspenseQuery(queryOptions({ ...jumpscareOpts.mappings, select: ({ images }) => images }));
export const useJumpscareDisplayMode = () => useSuspenseQuery(jumpscareOpts.displayMode);

export const useSetJumpscareEnabled = () => useSwitch('jumpscares');
export const useSetJumpscareDisplayMode = () =>
  useSettingWrite(
    (mode: JumpscareDisplayMode) => api.setJumpscareDisplayMode(mode),
    jumpscareKeys.displayMode,
  );
export const jumpscareWrites = ruleWrites({
  key: jumpscareOpts.mappings.queryKey,
  // The spread carries the image usage over; without it an edit would wipe that from the cache,
  // and `useImageUsage` would return undefined. The annotation on `change` is also what tells the
  // rule type, which `soundboardWrites` passes explicitly.
  edit: (list, change: (rules: JumpscareMapping[]) => JumpscareMapping[]) => ({
    ...list,
    mappings: change(list.mappings),
  }),
  rules: ({ mappings }) => mappings,
  read: () => api.getJumpscareMappings(),
  create: (mapping) => api.createJumpscareMapping(mapping),
  update: (change) => api.updateJumpscareMapping(change),
  remove: (id) => api.deleteJumpscareMapping(id),
  // Refetching this key renews the image usage along with the rules, since both come in the same
  // answer.
  stale: () => [jumpscareKeys.mappings],
});
export const useTestJumpscare = () => useWrite((scare: JumpscareShowRequest) => api.testJumpscare(scare));

export const usePickJumpscareMedia = () =>
  useWrite(() => api.pickJumpscareMedia(), {
    // That query also holds the image usage.
    onSuccess: () => markStale(jumpscareKeys.mappings),
    // The page has its own texts for a cancelled picker and an oversized image.
    meta: { showsOwnErrors: true },
  });
