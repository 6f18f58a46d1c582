/*
 * Wraps the lucky widget endpoints of the service. Reads go straight out, while writes take turns
 * in a queue keyed by their path and then ask the loader for a fresh live configuration. Switching
 * a widget on or off also changes the session at once, without waiting for that reload. `saved`
 * uses the same queues to let a reader wait for pending writes, which works only as long as
 * writers and `saved` build their paths with the same helpers.
 */
import type {
  LuckyKind,
  LuckyLiveConfig,
  LuckyTrigger,
  LuckyTriggerInput,
} from '#shared/lucky/live-config.ts';
import type {
  LuckyProfile,
  LuckyProfilesResult,
  LuckyWidget,
  LuckyWidgetChange,
  LuckyWidgetsResult,
} from '#shared/lucky/records.ts';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { LuckyControls } from '../../live/feeds/lucky-session.ts';
import type { LiveConfigLoader } from '../../service/live-config-loader.ts';
import { mayBeStored } from '../../service/may-be-stored.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { confirmed, member, withMembers } from '../../service/with-members.ts';
import { writeQueue } from '../../service/write-queue.ts';

const PATH = '/api/lucky-widgets';

const kindPath = (kind: LuckyKind) => `${PATH}/${kind}`;
/**
 * The game id is encoded, so a slash or question mark in it can't change the route.
 */
const profilePath = (kind: LuckyKind, gameId: string) =>
  `${kindPath(kind)}/profiles/${encodeURIComponent(gameId)}`;
const triggerPath = (kind: LuckyKind, id: string) => `${kindPath(kind)}/triggers/${encodeURIComponent(id)}`;

interface Dependencies {
  service: Pick<ServiceClient, 'get' | 'post' | 'put' | 'patch' | 'del' | 'session'>;
  loader: Pick<LiveConfigLoader<LuckyLiveConfig>, 'refresh' | 'supersede'>;
  session: Pick<LuckyControls, 'setLuckyEnabled'>;
}

/** The streamer's widgets, profiles and triggers at the service. Every write that may be stored reaches the live session. */
export function createLuckyRecords({ service, loader, session }: Dependencies) {
  // The first argument of `inTurn` is the key: two saves of one profile follow each other, while
  // saves for two games have separate keys.
  const inTurn = writeQueue(service);
  const write = <T>(path: string, send: (path: string) => Promise<ApiResult<T>>) =>
    inTurn(path, async () => {
      const answer = await send(path);
      // Not awaited, so a slow reload holds up neither the caller's answer nor the next write on
      // this path.
      if (mayBeStored(answer)) void loader.refresh();
      return answer;
    });
  const remove = async (path: string) => confirmed(await write(path, (at) => service.del(at)));

  // Runs inside `write`, so the session is switched before the refresh is requested. A change
  // without `enabled`, such as a new style, reaches the session only through that refresh.
  async function putWidget(kind: LuckyKind, change: LuckyWidgetChange) {
    const answer = await service.put<LuckyWidget>(kindPath(kind), change);
    if (answer.ok && typeof change.enabled === 'boolean') {
      // A reload that began before this write may still carry the old value. It is superseded
      // first, so it can't undo the switch below.
      loader.supersede();
      session.setLuckyEnabled(kind, change.enabled);
    }
    return answer;
  }

  return {
    getWidgets: async () => withMembers(['widgets'], await service.get<LuckyWidgetsResult>(PATH)),
    // The path handed in by `write` is ignored, because `putWidget` builds the same one from the
    // kind.
    updateWidget: async (kind: LuckyKind, change: LuckyWidgetChange) =>
      withMembers(['kind'], await write(kindPath(kind), () => putWidget(kind, change))),
    // Takes its turn among the widget's writes but bypasses `write`, so no reload of the live
    // configuration follows.
    regenerateUrl: async (kind: LuckyKind) =>
      withMembers(
        ['obsUrl'],
        await inTurn(kindPath(kind), () => service.post<LuckyWidget>(`${kindPath(kind)}/regenerate-url`, {})),
      ),

    getProfiles: async (kind: LuckyKind) =>
      withMembers(['profiles'], await service.get<LuckyProfilesResult>(`${kindPath(kind)}/profiles`)),
    getProfile: async (kind: LuckyKind, gameId: string) =>
      member('profile', await service.get<{ profile: LuckyProfile | null }>(profilePath(kind, gameId))),
    // Kind and game id travel in the path; the body holds only the switch and the entries.
    saveProfile: async ({ kind, gameId, enabled, entries }: LuckyProfile) =>
      member(
        'profile',
        await write(profilePath(kind, gameId), (at) =>
          service.put<{ profile: LuckyProfile }>(at, { enabled, entries }),
        ),
      ),
    deleteProfile: (kind: LuckyKind, gameId: string) => remove(profilePath(kind, gameId)),

    getTriggers: async (kind: LuckyKind) =>
      member('triggers', await service.get<{ triggers: LuckyTrigger[] }>(`${kindPath(kind)}/triggers`)),
    // New triggers have no id yet, so those of one kind share the collection's path and are
    // created one after the other.
    createTrigger: async (kind: LuckyKind, trigger: LuckyTriggerInput) =>
      member(
        'trigger',
        await write(`${kindPath(kind)}/triggers`, (at) =>
          service.post<{ trigger: LuckyTrigger }>(at, trigger),
        ),
      ),
    updateTrigger: async (kind: LuckyKind, id: string, patch: LuckyTriggerInput) =>
      member(
        'trigger',
        await write(triggerPath(kind, id), (at) => service.patch<{ trigger: LuckyTrigger }>(at, patch)),
      ),
    deleteTrigger: (kind: LuckyKind, id: string) => remove(triggerPath(kind, id)),

    /** Resolves when the writes of a kind's widget and of its profile for a game are through. */
    async saved(kind: LuckyKind, gameId: string): Promise<void> {
      // Queues an empty task behind the writes already waiting on each path; its turn comes when
      // they are done. For `wheel` and game `a` these are `/api/lucky-widgets/wheel` and
      // `/api/lucky-widgets/wheel/profiles/a`. Trigger writes have other paths and aren't waited
      // for.
      await Promise.all(
        [kindPath(kind), profilePath(kind, gameId)].map((path) => inTurn(path, async () => ok(null))),
      );
    },
  };
}

export type LuckyRecords = ReturnType<typeof createLuckyRecords>;
