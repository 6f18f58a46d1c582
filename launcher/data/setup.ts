/*
 * Reads and changes what a game needs before it can be played with the app: install status, mod
 * loader, link codes, server setup and remote link. `setupOpts` ties each cache key to its
 * request, and the hooks add when to ask and how often. Changes go through `useWrite` and then
 * refetch, mark stale or overwrite the same keys, so the views that read a key follow without
 * being told. Two states have no request at all and are only pushed into the cache.
 */
import type { MutationMeta, QueryKey } from '@tanstack/react-query';
import { queryOptions, skipToken, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { InternalGameState } from '#shared/games/hosted-games.ts';
import { api } from './api.ts';
import type { Answer } from './ipc-error.ts';
import { unwrapIpc } from './ipc-error.ts';
import { loaderNeeds } from './loader-needs.ts';
import { writePush } from './push-bindings.ts';
import { markStale, refetched, useWrite } from './query.ts';
import { setupKeys } from './query-keys.ts';

const HOUR_MS = 3_600_000;

/**
 * Unwrapping inside `queryFn` turns a failed answer into a rejection, so the query shows an error
 * instead of caching the failure as data. `const K` keeps the exact tuple type of the key.
 */
const read = <T, const K extends QueryKey>(queryKey: K, ask: () => Promise<Answer<T>>) =>
  queryOptions({ queryKey, queryFn: async () => unwrapIpc(await ask()) });

export const setupOpts = {
  gameSetup: (gameId: string) => read(setupKeys.game.status(gameId), () => api.checkGameSetup(gameId)),
  // An answer stays fresh for two hours (7,200,000 ms). A failed lookup isn't retried, and then
  // simply no update is offered.
  gameDepLatest: (gameId: string) =>
    queryOptions({
      ...read(setupKeys.game.depLatest(gameId), () => api.fetchGameDependencyLatest(gameId)),
      staleTime: 2 * HOUR_MS,
      retry: false,
    }),
  /** Computed once per URL. */
  sourceUrlHash: (url: string | undefined) =>
    queryOptions({
      queryKey: setupKeys.mod.sourceHash(url ?? ''),
      queryFn: url ? () => api.hashSourceUrl(url) : skipToken,
      staleTime: Number.POSITIVE_INFINITY,
      gcTime: Number.POSITIVE_INFINITY,
    }),
  robloxLinkCode: (gameId: string) =>
    read(setupKeys.roblox.linkCode(gameId), () => api.getRobloxLinkCode(gameId)),
  robloxHeartbeat: (gameId: string) =>
    read(setupKeys.robloxHeartbeat(gameId), () => api.checkRobloxHeartbeat(gameId)),
  mcRemoteStatus: () => read(setupKeys.mcRemote.status, () => api.mcRemoteGetLink()),
  mcServerState: (gameId: string) =>
    read(setupKeys.mc.serverState(gameId), () => api.mcGetServerState(gameId)),
  mcJava: () => read(setupKeys.mc.java, () => api.mcDetectJava()),
  mcSetupPlan: (gameId: string) =>
    queryOptions({
      ...read(setupKeys.mc.setupPlan(gameId), () => api.mcGetSetupPlan(gameId)),
      staleTime: 60_000,
    }),
  /** Fetched on every mount; from then on pushes keep it current. */
  mcSetupProgress: (gameId: string) =>
    queryOptions({
      ...read(setupKeys.mc.setupProgress(gameId), () => api.mcGetSetupProgress(gameId)),
      staleTime: Number.POSITIVE_INFINITY,
      refetchOnMount: 'always',
    }),
  // The name goes into the request but not into the key, so a new name alone starts no fetch. As
  // the answer is stale at once, a later mount asks again by default.
  mcDefaultLocation: (gameId: string, gameName: string) =>
    queryOptions({
      ...read(setupKeys.mc.defaultLocation(gameId), () => api.mcGetDefaultLocation(gameName)),
      staleTime: 0,
    }),
};

export const useGameSetupStatus = (gameId: string) => useQuery(setupOpts.gameSetup(gameId));

/**
 * A null hash can mean no URL, a failed request or one under way; `loading` is true only for the
 * last. Without a URL the query is skipped, so it isn't loading either.
 */
export function useSourceUrlHashState(url: string | undefined) {
  const { data, isLoading } = useQuery(setupOpts.sourceUrlHash(url));
  return { hash: data ?? null, loading: isLoading };
}
export const useSourceUrlHash = (url: string | undefined) => useSourceUrlHashState(url).hash;

/**
 * Null ids mean "not known", not "none exists": the latest ones stay null until the lookup has
 * answered.
 */
export interface DependencyUpdate {
  updateAvailable: boolean;
  baselineRequired: boolean;
  needsRepair: boolean;
  installedReleaseId: string | null;
  latestReleaseId: string | null;
  latestDisplayVersion: string | null;
}

/** Whether a newer mod loader is out. Not checked while the loader needs repair. */
export function useGameDependencyUpdate(
  gameId: string,
  status: Parameters<typeof loaderNeeds>[0],
): DependencyUpdate {
  const { installedReleaseId, baselineRequired, needsRepair } = loaderNeeds(status);
  const hasLoader = Boolean(status?.hasDependencies);
  // Disabling the query only stops requests. An answer cached earlier is still returned and
  // compared below.
  const { data: latest } = useQuery({
    ...setupOpts.gameDepLatest(gameId),
    enabled: hasLoader && !baselineRequired && !needsRepair,
  });
  const latestReleaseId = latest?.releaseId ?? null;
  // An update needs both ids, and they are only tested for being different, not for which is
  // newer: installed "a" with latest "b" gives true, installed "a" with latest null gives false.
  return {
    updateAvailable:
      hasLoader && Boolean(installedReleaseId && latestReleaseId) && installedReleaseId !== latestReleaseId,
    baselineRequired,
    needsRepair,
    installedReleaseId,
    latestReleaseId,
    latestDisplayVersion: latest?.displayVersion ?? null,
  };
}

/** Polls until the player has entered the code in the game. */
export const useRobloxLinkCode = (gameId: string, enabled = true) =>
  useQuery({
    ...setupOpts.robloxLinkCode(gameId),
    enabled,
    // Evaluated again after each result. Before the first answer there is no status and so no
    // polling; any status but "verified" asks again after 3 seconds, and "verified" stops it.
    refetchInterval({ state: { data } }) {
      return data?.status && data.status !== 'verified' ? 3000 : false;
    },
  });
export const useRobloxHeartbeat = (gameId: string, enabled = true) =>
  useQuery({ ...setupOpts.robloxHeartbeat(gameId), enabled, refetchInterval: 15_000 });

/** The player's own address for a game that the service hosts; the first request creates it. */
export function useMcRemoteLink(gameId: string) {
  // The data never goes stale by age, yet `always` makes each mount ask the service again.
  const ensured = useQuery({
    ...read(setupKeys.mcRemote.link(gameId), () => api.mcRemoteEnsureLink(gameId)),
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnMount: 'always',
  });
  // Waits for the link, since there is nothing to watch before it exists, and then asks every 5
  // seconds.
  const status = useQuery({
    ...setupOpts.mcRemoteStatus(),
    enabled: ensured.isSuccess,
    refetchInterval: 5000,
  });
  // The status key carries no game id, so the cached status may belong to another game's link. It
  // counts here only when it names this game.
  const isOurs = status.data?.gameId === gameId;
  // Used when the status isn't about this game. Once a status has loaded and names another game,
  // the player is shown as not in this one, whatever the first answer said; until then that answer
  // stands as it is.
  const link = ensured.data && status.isSuccess ? { ...ensured.data, inGame: false } : ensured.data;
  // Pending and error come from the first request alone, so a failed status poll doesn't hide a
  // link that is already there.
  return {
    data: (isOurs && status.data) || link,
    isPending: ensured.isPending,
    isError: ensured.isError,
    retry: () => void ensured.refetch(),
  };
}

/** Filled by pushes alone, and empty before the first. */
const usePushed = <T>(queryKey: QueryKey) => useQuery<T>({ queryKey, queryFn: skipToken });
export const useWebhookStatus = (gameId: string) =>
  usePushed<{ reachable: boolean; origin: string }>(setupKeys.webhookStatus(gameId));
/**
 * The game id is left out of the data because the key already holds it.
 */
export const useInternalGameState = (gameId: string) =>
  usePushed<Omit<InternalGameState, 'gameId'>>(setupKeys.internalGameState(gameId));

/** Has the main process poll a game's own server while the view is mounted; `useWebhookStatus` reads the result. */
export function useWebhookWatch(gameId: string, address: string | undefined): void {
  const origin = address?.trim() && URL.canParse(address) ? new URL(address).origin : null;
  useEffect(() => {
    if (!origin) return;
    void api.startWebhookWatch({ gameId, origin });
    // React runs this before the effect for a new origin. The order matters, because the stop
    // names only the game: sent after the new start, it would be aimed at that watch too.
    return () => void api.stopWebhookWatch(gameId);
  }, [gameId, origin]);
}

export const useSmartAppControl = (enabled: boolean) =>
  useQuery({
    ...read(setupKeys.smartAppControl, () => api.getSmartAppControl()),
    enabled,
    staleTime: 60_000,
  });
/**
 * The answer counts as fresh for 10 seconds, so a view mounted soon after another reuses it; the
 * 15-second poll runs regardless of that.
 */
export const useInjectionState = (gameId: string, enabled: boolean) =>
  useQuery({
    ...read(setupKeys.mod.injection(gameId), () => api.getInjectionState(gameId)),
    enabled,
    refetchInterval: 15_000,
    staleTime: 10_000,
  });

/** Bypasses the cache. False when it can't be told. */
export async function isGameRunning(gameId: string): Promise<boolean> {
  const answer = await api.getInjectionState(gameId);
  // A failed answer and one without the flag both count as not running.
  return answer.ok && answer.data.gameRunning === true;
}

/** Clears Windows' download mark from the mod's files. Best effort: a repair goes on without it. */
export async function unblockMod(gameId: string, verdict: string | null): Promise<void> {
  await api.unblockMod({ gameId, verdict }).catch(() => {});
}

export const useOpenAntivirusExclusions = () => useInstallChange(() => api.openAntivirusExclusions());
export const useOpenSmartAppControl = () => useInstallChange(() => api.openSmartAppControl());

/** A mutation of the install. Invalidates on failure too, because it may have been half applied. */
export const useInstallChange = <T, I = void>(
  change: (input: I) => Promise<Answer<T>>,
  ...stale: QueryKey[]
) => useWrite(change, { onSettled: () => markStale(...stale) });

/** Without a path a folder picker opens; resolves to null when that is cancelled. */
export const useSetGameInstallDir = (gameId: string, meta?: MutationMeta) =>
  useWrite((path: string | undefined) => api.setGameInstallDir(gameId, path), {
    // Also after a failure, so the view shows the folder that is really set.
    onSettled: () => refetched(setupKeys.game.status(gameId)),
    meta,
  });

export const useGameLaunch = (gameId: string) =>
  useWrite(() => api.launchGame(gameId), {
    // The caller has better texts for the error.
    meta: { showsOwnErrors: true },
  });
export const useGameOpenFolder = (gameId: string) => useInstallChange(() => api.openGameFolder(gameId));

/** Searches this machine for the game again; resolves once the status is refetched. */
export const useRescanGameSetup = (gameId: string) => async (): Promise<void> => {
  // A failed search is swallowed, so the status is refetched either way.
  await api.rescanGameInstalls(gameId).catch(() => {});
  await refetched(setupKeys.game.status(gameId));
};

export const useResetRobloxLinkCode = () =>
  useWrite((gameId: string) => api.resetRobloxLinkCode(gameId), {
    onSuccess(code, gameId) {
      // Replaces the old code at once, before any refetch. If the old one was verified and the new
      // one isn't, this also sets the polling in `useRobloxLinkCode` going again.
      writePush(setupKeys.roblox.linkCode(gameId), code);
      // The heartbeat is marked as well, because the cached one was fetched under the old code.
      markStale(setupKeys.roblox.linkCode(gameId), setupKeys.robloxHeartbeat(gameId));
    },
    meta: { showsOwnErrors: true },
  });

export const useResetMcRemoteLink = () =>
  useWrite((gameId: string) => api.mcRemoteResetLink(gameId), {
    onSuccess(link, gameId) {
      writePush(setupKeys.mcRemote.link(gameId), link);
      // The status needs the new link too: `useMcRemoteLink` prefers it whenever it names this
      // game, and would go on showing the old link until the next poll.
      writePush(setupKeys.mcRemote.status, link);
      markStale(setupKeys.mcRemote.status);
    },
  });
