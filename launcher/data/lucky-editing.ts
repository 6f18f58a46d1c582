import { useMutation, useMutationState } from '@tanstack/react-query';
import type { LuckyKind, LuckyTriggerInput } from '#shared/lucky/live-config.ts';
import { DEFAULT_LUCKY_PLAY_CONFIG } from '#shared/lucky/play-config.ts';
import type { LuckyProfile, LuckyWidget } from '#shared/lucky/records.ts';
import { DEFAULT_LUCKY_STYLE } from '#shared/lucky/style.ts';
import { api } from './api.ts';
import { luckyOpts, patchWidgetCache, updateLuckyWidget } from './lucky.ts';
import { luckyKeys } from './query-keys.ts';
import { useAutosave } from './saving/autosave.ts';
import { recordWrite, useRecordWrite } from './saving/record-write.ts';

const regenerateUrl = recordWrite({
  key: (_: LuckyKind) => luckyOpts.widgets.queryKey,
  send: (kind) => api.regenerateLuckyUrl({ kind }),
  answered: (result, { obsUrl }, kind) =>
    patchWidgetCache(
      result,
      kind,
      (widget) => widget && { ...widget, obsUrl, source: { connected: false, lastSeenAt: null } },
    ),
  stale: () => [luckyKeys.widgets],
});
export const useRegenerateLuckyUrl = () => useRecordWrite(regenerateUrl, { showsOwnErrors: true });

type TriggerRef = { kind: LuckyKind; triggerId: string };
const triggerLane = (triggerId: string) => `lucky:trigger:${triggerId}`;

const createTrigger = recordWrite({
  key: ({ kind }: { kind: LuckyKind; trigger: LuckyTriggerInput }) => luckyOpts.triggers(kind).queryKey,
  send: (input) => api.createLuckyTrigger(input),
  answered: (triggers, created) => [...triggers.filter(({ id }) => id !== created.id), created],
  stale: ({ kind }) => [luckyKeys.triggers(kind), luckyKeys.widgets],
});

const updateTrigger = recordWrite({
  key: ({ kind }: TriggerRef & { patch: LuckyTriggerInput }) => luckyOpts.triggers(kind).queryKey,
  lane: ({ triggerId }) => triggerLane(triggerId),
  send: (input) => api.updateLuckyTrigger(input),
  optimistic: (triggers, { triggerId, patch: { enabled } }) =>
    triggers.map((trigger) =>
      trigger.id === triggerId && enabled !== undefined ? { ...trigger, enabled } : trigger,
    ),
  answered: (triggers, updated) => triggers.map((trigger) => (trigger.id === updated.id ? updated : trigger)),
});

const deleteTrigger = recordWrite({
  key: ({ kind }: TriggerRef) => luckyOpts.triggers(kind).queryKey,
  lane: ({ triggerId }) => triggerLane(triggerId),
  send: (input) => api.deleteLuckyTrigger(input),
  answered: (triggers, _, { triggerId }) => triggers.filter(({ id }) => id !== triggerId),
});

export const useCreateLuckyTrigger = () => useRecordWrite(createTrigger);
export const useUpdateLuckyTrigger = () => useRecordWrite(updateTrigger);

const mutationKey = luckyKeys.deleteTrigger;
export const useDeleteLuckyTrigger = () =>
  useMutation({ mutationKey, mutationFn: (trigger: TriggerRef) => deleteTrigger(trigger) });
/** The ids of those that wait for the service's answer, also since before the page was opened. */
export const useLeavingLuckyTriggers = (): string[] =>
  useMutationState({
    filters: { mutationKey, status: 'pending' },
    select: ({ state }) => (state.variables as TriggerRef).triggerId,
  });

const saveProfile = recordWrite({
  key: ({ kind }: LuckyProfile) => luckyOpts.profiles(kind).queryKey,
  lane: ({ kind, gameId }) => `lucky:${kind}:profile:${gameId}`,
  send: (profile) => api.saveLuckyProfile(profile),
  answered: ({ profiles }, saved) => ({
    profiles: [...profiles.filter(({ gameId }) => gameId !== saved.gameId), saved],
  }),
});

const NO_PROFILE: Pick<LuckyProfile, 'enabled' | 'entries'> = { enabled: true, entries: [] };

/** One game's entries, saving themselves. */
export function useLuckyProfileDraft(kind: LuckyKind, gameId: string, profiles: readonly LuckyProfile[]) {
  const { enabled, entries } = profiles.find((profile) => profile.gameId === gameId) ?? NO_PROFILE;
  return useAutosave(['lucky', kind, 'profile', gameId], { enabled, entries }, (draft) =>
    saveProfile({ kind, gameId, ...draft }),
  );
}

/** A kind's look and play rules, saving themselves. */
export const useLuckyWidgetSettings = (kind: LuckyKind, widget: LuckyWidget | null) =>
  useAutosave(
    ['lucky', kind, 'settings'],
    {
      style: widget?.style ?? DEFAULT_LUCKY_STYLE[kind],
      playConfig: widget?.playConfig ?? DEFAULT_LUCKY_PLAY_CONFIG,
    },
    (draft) => updateLuckyWidget({ kind, ...draft }),
  );
