/*
 * Connects views to the Minecraft server of a game: its state, its setup and what can be done to
 * it. Reads take their options from setupOpts, and setup progress also arrives as pushes that go
 * into the same cache entry. Most writes run through useServerChange, which rereads the server
 * state of the game concerned before they stop being pending. Setup runs go through useSetupRun
 * instead, because their progress pushes can overtake the answer that started them.
 */
import type { QueryKey } from '@tanstack/react-query';
import { useQuery } from '@tanstack/react-query';
import type { McSetupProgress } from '#shared/minecraft/server.ts';
import type { IpcResult } from '#shared/result.ts';
import { api } from './api.ts';
import type { Answer } from './ipc-error.ts';
import { unwrapIpc } from './ipc-error.ts';
import { writePush } from './push-bindings.ts';
import { markStale, refetched, useWrite } from './query.ts';
import { queryClient } from './query-client.ts';
import { setupKeys } from './query-keys.ts';
import { setupOpts, useInstallChange } from './setup.ts';
import { usePush } from './use-push.ts';

/**
 * The first argument of an api method, so that the hooks' inputs follow the bridge's signatures.
 */
type Input<M extends keyof typeof api> = Parameters<(typeof api)[M]>[0];

/** Polls every second, for views that show a server live. */
export const useMcServerState = (gameId: string, enabled = true) =>
  useQuery({ ...setupOpts.mcServerState(gameId), enabled, refetchInterval: 1000 });
/** Polls slowly, for views that can do with a slightly stale state. */
export const useMcServerStateCached = (gameId: string, enabled = true) =>
  useQuery({ ...setupOpts.mcServerState(gameId), enabled, staleTime: 5000, refetchInterval: 5000 });
export const useMcDetectJava = () => useQuery(setupOpts.mcJava());
export const useMcDefaultLocation = (gameId: string, gameName: string, enabled = true) =>
  useQuery({ ...setupOpts.mcDefaultLocation(gameId, gameName), enabled });
export const useMcSetupPlan = (gameId: string, enabled = true) =>
  useQuery({ ...setupOpts.mcSetupPlan(gameId), enabled });

/** The progress of the game's current or last setup run. */
export function useMcSetupProgress(gameId: string) {
  // Each mounted hook hears the pushes for all games, so it has to drop those that aren't for its
  // own.
  usePush('onMcSetupProgress', (progress) => {
    if (progress.gameId !== gameId) return;
    writePush(setupKeys.mc.setupProgress(gameId), progress);
    // A finished run, failed or not, may have changed the server, so its state is read again.
    if (progress.done) markStale(setupKeys.mc.serverState(gameId));
  });
  return useQuery(setupOpts.mcSetupProgress(gameId));
}

/** Bypasses the cache. */
export const readServerState = (gameId: string) =>
  queryClient.fetchQuery({ ...setupOpts.mcServerState(gameId), staleTime: 0 });

/** A write whose failure the view shows. It stays pending until what it changed has been read again. */
const useMcWrite = <T, I = void>(write: (input: I) => Promise<Answer<T>>, stale: (input: I) => QueryKey) =>
  useWrite(write, {
    // Runs after success and failure alike. The promise is returned, so the write waits for the
    // reread and a view can't show the old state as settled.
    onSettled: (_data, _error, input) => refetched(stale(input)),
    meta: { showsOwnErrors: true },
  });
/**
 * Takes the game from the input of the write, so one hook can serve any game and still reread just
 * that game's server state.
 */
const useServerChange = <I, T>(change: (input: I) => Promise<Answer<T>>, gameOf: (input: I) => string) =>
  useMcWrite(change, (input) => setupKeys.mc.serverState(gameOf(input)));
/**
 * These two fit the two shapes of input: a bare game id, or an object with a gameId field.
 */
const itself = (gameId: string) => gameId;
const itsGame = ({ gameId }: { gameId: string }) => gameId;

/** A file dialog that was closed is no failure. */
const nullIfCancelled = <T>(answer: IpcResult<T>): IpcResult<T | null> =>
  !answer.ok && answer.code === 'CANCELLED' ? { ok: true, data: null } : answer;

export const useMcSetupNewServer = () =>
  useServerChange((input: Input<'mcSetupNewServer'>) => api.mcSetupNewServer(input), itsGame);
/**
 * Picking a folder goes through the install change of the setup module rather than
 * useServerChange. A closed dialog becomes a success with null, so callers have to expect null as
 * data.
 */
export const useMcPickServerDir = () => useInstallChange(() => api.mcPickServerDir().then(nullIfCancelled));
export const useMcAcceptEula = () => useServerChange((gameId: string) => api.mcAcceptEula(gameId), itself);
export const useMcBrowseServer = () =>
  useServerChange((gameId: string) => api.mcBrowseServer(gameId).then(nullIfCancelled), itself);
/**
 * Sending a line rereads nothing and leaves showsOwnErrors unset, unlike the other writes here.
 */
export const useMcSendConsole = () => useWrite((input: Input<'mcSendConsole'>) => api.mcSendConsole(input));
export const useMcInstallPlugin = () =>
  useServerChange((input: Input<'mcInstallPlugin'>) => api.mcInstallPlugin(input), itsGame);
export const useMcReinstallPlugin = () =>
  useServerChange((input: Input<'mcReinstallPlugin'>) => api.mcReinstallPlugin(input), itsGame);
export const useMcUpdateConfig = () =>
  useServerChange((input: Input<'mcUpdateConfig'>) => api.mcUpdateConfig(input), itsGame);
export const useMcRemoveServer = () =>
  useServerChange((input: Input<'mcRemoveServer'>) => api.mcRemoveServer(input), itsGame);
export const useMcOpenServerFolder = () =>
  useServerChange((gameId: string) => api.mcOpenServerFolder(gameId), itself);
export const useMcDismissMapUpdate = () =>
  useServerChange((gameId: string) => api.mcDismissMapUpdate(gameId), itself);
export const useMcInstallJava = () =>
  useMcWrite(
    () => api.mcInstallJava(),
    () => setupKeys.mc.java,
  );

/** The server of another game that is running now, if any. */
export const readOtherRunningServer = async (gameId: string) =>
  unwrapIpc(await api.mcGetRunningServer(gameId));

export const useMcStartServer = () => useServerChange((gameId: string) => api.mcStartServer(gameId), itself);
export const useMcStopServer = () => useServerChange((gameId: string) => api.mcStopServer(gameId), itself);
export const useMcRestartServer = () =>
  useServerChange((gameId: string) => api.mcRestartServer(gameId), itself);
/** Stops the running server and starts this one. */
export const useMcSwitchServer = () =>
  useServerChange(
    (gameId: string) => api.mcSwitchServer(gameId).finally(() => markStale(setupKeys.mc.all)),
    itself,
  );

/** What is done to a server's world. */
const useMcWorldAction = <T>(act: (gameId: string) => Promise<Answer<T>>) => useServerChange(act, itself);
export const useMcBackupWorld = () => useMcWorldAction((gameId) => api.mcBackupWorld(gameId));
export const useMcResetWorld = () => useMcWorldAction((gameId) => api.mcResetWorld(gameId));
export const useMcReinstallMap = () => useMcWorldAction((gameId) => api.mcReinstallMap(gameId));

/**
 * Counts how often the progress entry has been given data, by a read, a push or a setQueryData. It
 * is 0 while the entry doesn't exist.
 */
const progressUpdateCount = (gameId: string) =>
  queryClient.getQueryState(setupKeys.mc.setupProgress(gameId))?.dataUpdateCount ?? 0;

/** Starts a run that takes minutes; the answer is only its initial progress. */
const useSetupRun = <I>(
  start: (input: I) => Promise<Answer<McSetupProgress>>,
  gameOf: (input: I) => string,
) =>
  useWrite(start, {
    async onMutate(input) {
      // A read still in flight could put older progress over the new run and would also raise the
      // count. It is therefore stopped before the count is taken.
      await queryClient.cancelQueries({ queryKey: setupKeys.mc.setupProgress(gameOf(input)) });
      return progressUpdateCount(gameOf(input));
    },
    // `before` is the count that onMutate returned. If it was 3 and still is, the answer is
    // written; one push in between makes it 4, and the answer is dropped in favour of what was
    // pushed.
    onSuccess(progress, input, before) {
      const gameId = gameOf(input);
      // A push that arrived meanwhile is newer: a run may fail at once.
      if (progressUpdateCount(gameId) === before)
        queryClient.setQueryData(setupKeys.mc.setupProgress(gameId), progress);
      // Done whichever progress won, since a run that has already failed may have touched the
      // server too.
      markStale(setupKeys.mc.serverState(gameId));
    },
    meta: { showsOwnErrors: true },
  });
export const useMcSetupV2 = () => useSetupRun((input: Input<'mcSetupV2'>) => api.mcSetupV2(input), itsGame);
export const useMcMigrateV2 = () => useSetupRun((gameId: string) => api.mcMigrateV2(gameId), itself);
