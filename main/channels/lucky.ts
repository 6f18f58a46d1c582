import type { luckyRows } from '#shared/channels/lucky.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { ok } from '#shared/result.ts';
import type { LuckyEngine } from '../live/feeds/lucky-engine.ts';
import type { LuckySetup } from '../lucky/setup/setup.ts';

interface Operations extends Pick<LuckySetup, 'records' | 'playNow'> {
  orchestrator: Pick<LuckyEngine, 'skipCurrent' | 'clear' | 'resume' | 'getQueueState'>;
}

/** It succeeds whether or not anything was playing. */
const control =
  (run: (kind: LuckyKind) => void) =>
  ({ kind }: { kind: LuckyKind }) => {
    run(kind);
    return ok({ success: true as const });
  };

export const luckyChannels = ({
  records,
  playNow,
  orchestrator,
}: Operations): HandlersOf<typeof luckyRows> => ({
  LUCKY_GET_WIDGETS: records.getWidgets,
  LUCKY_UPDATE_WIDGET: ({ kind, ...change }) => records.updateWidget(kind, change),
  LUCKY_REGENERATE_URL: ({ kind }) => records.regenerateUrl(kind),
  LUCKY_GET_PROFILES: ({ kind }) => records.getProfiles(kind),
  LUCKY_GET_PROFILE: ({ kind, gameId }) => records.getProfile(kind, gameId),
  LUCKY_SAVE_PROFILE: records.saveProfile,
  LUCKY_DELETE_PROFILE: ({ kind, gameId }) => records.deleteProfile(kind, gameId),
  LUCKY_GET_TRIGGERS: ({ kind }) => records.getTriggers(kind),
  LUCKY_CREATE_TRIGGER: ({ kind, trigger }) => records.createTrigger(kind, trigger),
  LUCKY_UPDATE_TRIGGER: ({ kind, triggerId, patch }) => records.updateTrigger(kind, triggerId, patch),
  LUCKY_DELETE_TRIGGER: ({ kind, triggerId }) => records.deleteTrigger(kind, triggerId),
  LUCKY_PLAY_NOW: async ({ kind, gameId, fireEvent = true }) => ok(await playNow(kind, gameId, fireEvent)),
  LUCKY_SKIP_CURRENT: control(orchestrator.skipCurrent),
  LUCKY_CLEAR_QUEUE: control(orchestrator.clear),
  LUCKY_RESUME: control(orchestrator.resume),
  LUCKY_GET_QUEUE_STATE: ({ kind }) => ok(orchestrator.getQueueState(kind)),
});
