/*
 * Serves the overlays, their two switches and the test alert. Creating, updating and deleting go
 * through a shared rule family, which is given the refresh of the live like goals; the other
 * requests call the service directly. The switches are stored as text, so they are converted on
 * the way in and out.
 */
import type { classicOverlayRows } from '#shared/channels/classic-overlays.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { ClassicOverlay } from '#shared/rules/classic-overlays.ts';
import type { LiveLists } from '../live/go-live/live-lists.ts';
import { createRuleFamily } from '../service/rule-family.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member, withMembers } from '../service/with-members.ts';

const PATH = '/api/overlays';
const SETTINGS = '/api/overlay-settings';
const TEST_FOLLOWER = { nickname: 'TestUser', username: 'testuser' };

/**
 * The values are strings, also for switches: 'true' stands for on.
 */
type Stored = { settings: Record<string, string> };

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'patch' | 'put' | 'del'>;
  lists: Pick<LiveLists, 'likeGoals'>;
}

export function classicOverlayChannels({
  service,
  lists,
}: Operations): HandlersOf<typeof classicOverlayRows> {
  const overlays = createRuleFamily<ClassicOverlay>({
    service,
    path: PATH,
    member: 'overlay',
    update: 'put',
    // Their like goals run in the live session, and may fire the game's commands.
    changed: lists.likeGoals.refresh,
  });
  // Only the id is encoded. The rest is put in as it is and may hold a slash, as 'secret/rotate'
  // does.
  const pathOf = (id: string, rest: string) => `${PATH}/${encodeURIComponent(id)}/${rest}`;
  // Writes one setting under its stored name and reduces the service's answer to plain success, so
  // the page doesn't receive the settings in their stored form. A failure is passed on as it came.
  const change = async (key: string, isOn: boolean): Promise<IpcResult<{ success: true }>> => {
    const saved = withMembers(
      ['settings'],
      await service.put<Stored>(SETTINGS, { key, value: String(isOn) }),
    );
    return saved.ok ? ok({ success: true }) : saved;
  };
  return {
    async GET_OVERLAY_SETTINGS() {
      const stored = withMembers(['settings'], await service.get<Stored>(SETTINGS));
      if (!stored.ok) return stored;
      const { enabled, follower_alert_enabled: followerAlert } = stored.data.settings;
      // Only the exact text 'true' means on, so a setting that was never stored reads as off.
      return ok({ enabled: enabled === 'true', followerAlertEnabled: followerAlert === 'true' });
    },
    SET_OVERLAY_ENABLED: (isOn) => change('enabled', isOn),
    SET_OVERLAY_FOLLOWER_ALERT_ENABLED: (isOn) => change('follower_alert_enabled', isOn),

    GET_OVERLAYS: async () => member('overlays', await service.get<{ overlays: ClassicOverlay[] }>(PATH)),
    CREATE_OVERLAY: overlays.create,
    UPDATE_OVERLAY: overlays.update,
    DELETE_OVERLAY: overlays.delete,
    GET_OVERLAY_OBS_URL: async (id) => withMembers(['obsUrl'], await service.get(pathOf(id, 'obs-url'))),
    ROTATE_OVERLAY_SECRET: async (id) =>
      withMembers(['overlay', 'obsUrl'], await service.post(pathOf(id, 'secret/rotate'))),
    // Without an element id the field is left out of the body altogether, not sent as empty.
    TEST_OVERLAY_FOLLOWER_ALERT: async (elementId) =>
      withMembers(
        ['dispatched'],
        await service.post('/api/overlay-follower-alert', {
          ...TEST_FOLLOWER,
          ...(elementId && { elementId }),
        }),
      ),
  };
}
