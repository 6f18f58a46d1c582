import { once } from 'node:events';
import { singleFlight } from '#shared/async.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { McContext } from '../context.ts';
import { isMissing } from '../files/disk.ts';
import { recoverServerFiles } from '../files/replace-files.ts';
import { noJavaAt, requireJava } from '../sources/find-java.ts';
import type { StoredServerConfig } from '../store.ts';
import { gamePluginTest } from './game-plugins.ts';
import { checkServerJar, javaArguments, javaOf, replaceMissingJava, secureRconPort } from './launch.ts';
import { toMcServerIssue } from './log-issues.ts';
import { GRACEFUL_STOP_TIMEOUT_MS, ServerProcess, stoppedState } from './server-process.ts';

const SWITCH_WAIT_MS = GRACEFUL_STOP_TIMEOUT_MS + 5000;
/** The system has no more patience than that when it shuts down. */
const SYSTEM_END_WAIT_MS = 20_000;
const KILL_WAIT_MS = 2000;
/** How long `stopAllServersGracefully` takes at most. */
export const QUIT_LIMIT_MS = GRACEFUL_STOP_TIMEOUT_MS + KILL_WAIT_MS;

export type StoredServerState = Omit<McServerState, 'config'> & { config: StoredServerConfig | null };

/** Starts and stops the servers. Only one runs at a time, across all games. */
export function createServers(context: McContext) {
  const { machine, store, guard, processes, refusals, log } = context;
  /**
   * Games with a pending start: it is being prepared, or waits for the old process to end. Stopping a game removes it,
   * which cancels the start.
   */
  const wanted = new Set<string>();
  let appQuitting = false;

  const activeProcess = (gameId: string) =>
    guard.isServerActive(gameId) ? processes.get(gameId) : undefined;
  const otherActiveGame = (gameId: string | null) =>
    [...processes.keys()].find((other) => other !== gameId && guard.isServerActive(other));

  function getServerState(gameId: string): StoredServerState {
    const config = store.getServerConfig(gameId);
    const isPreparing = wanted.has(gameId) && !guard.isServerActive(gameId);
    if (isPreparing) return { ...stoppedState(), status: 'starting', config };
    const state = processes.get(gameId)?.state ?? stoppedState();
    const refusal = refusals.get(gameId);
    const isMended = refusal?.code === 'EULA_NOT_ACCEPTED' && config?.eulaAccepted !== false;
    return { ...state, ...(refusal && !isMended && { issue: refusal }), config };
  }

  function checkMayStart(gameId: string): void {
    if (!store.requireServerConfig(gameId).eulaAccepted) {
      refusals.set(gameId, toMcServerIssue('EULA_NOT_ACCEPTED'));
      throw new CodedError('EULA_NOT_ACCEPTED', MINECRAFT_FAILURES.eulaOpen);
    }
    if (appQuitting) throw new CodedError('APP_QUITTING', MINECRAFT_FAILURES.appQuitting);
  }

  async function refuseBeside(otherId: string): Promise<never> {
    throw new CodedError(
      'ANOTHER_SERVER_RUNNING',
      fillParams(MINECRAFT_FAILURES.otherServer, { game: await context.nameOf(otherId) }),
    );
  }

  /** Checks this server's Java first, so that the other one isn't stopped in vain. */
  async function stopOthers(gameId: string): Promise<void> {
    if (otherActiveGame(gameId))
      await requireJava(machine, javaOf(machine, store.requireServerConfig(gameId)));
    if (!wanted.has(gameId)) return;
    const others = [...new Set([...wanted, ...processes.keys()])].filter((other) => other !== gameId);
    for (const other of others) stopServer(other);
    await Promise.all(others.map((other) => activeProcess(other)?.waitForExit(SWITCH_WAIT_MS)));
  }

  async function spawnServer(gameId: string, isGamePlugin: (plugin: string) => boolean): Promise<void> {
    const config = store.requireServerConfig(gameId);
    const java = javaOf(machine, config);
    const child = machine.spawnJava(java, javaArguments(config), config.serverDir);
    const logFailure = (message: string) => (error: unknown) =>
      log('warn', message, { gameId, error: errorText(error) });
    const run = new ServerProcess({
      child,
      // A server may be forgotten while it runs.
      config: () => store.getServerConfig(gameId) ?? config,
      isGamePlugin,
      onPromoted() {
        store
          .patchServerConfig(gameId, { adminAssigned: true })
          .catch(logFailure('Minecraft: admin not saved'));
      },
      onEnded() {
        if (wanted.delete(gameId)) startServer(gameId).catch(logFailure('Minecraft: restart refused'));
      },
      clock: machine.clock,
    });
    processes.set(gameId, run);
    await once(child, 'spawn').catch((error) => {
      throw isMissing(error) ? noJavaAt(java) : error;
    });
  }

  async function prepareAndSpawn(gameId: string, replacesOther: boolean): Promise<void> {
    const inTheWay = otherActiveGame(gameId);
    if (inTheWay && !replacesOther) return refuseBeside(inTheWay);
    await checkServerJar(store.requireServerConfig(gameId));
    await recoverServerFiles(machine, store.requireServerConfig(gameId));
    await replaceMissingJava(context, gameId);
    if (replacesOther) await stopOthers(gameId);
    await secureRconPort(context, gameId);
    const isGamePlugin = await gamePluginTest(store.requireServerConfig(gameId));

    // No await from here to the spawn.
    if (!wanted.delete(gameId) || appQuitting) return;
    const cameFirst = otherActiveGame(gameId);
    return cameFirst ? refuseBeside(cameFirst) : spawnServer(gameId, isGamePlugin);
  }

  const launch = singleFlight(
    async (gameId: string, replacesOther: boolean) => {
      try {
        await guard.withClaim(gameId, 'start', () => prepareAndSpawn(gameId, replacesOther));
      } catch (error) {
        wanted.delete(gameId);
        if (error instanceof CodedError && error.code === 'JAVA_NOT_FOUND') {
          const requiredMajor = store.getServerConfig(gameId)?.javaMinimum;
          refusals.set(gameId, toMcServerIssue('WRONG_JAVA', requiredMajor ? { requiredMajor } : undefined));
        }
        throw error;
      }
    },
    (gameId) => gameId,
  );

  async function startServer(gameId: string, { replacesOther = false } = {}): Promise<void> {
    const run = activeProcess(gameId);
    if (run?.status === 'starting' || run?.status === 'running') return;
    if (run) return restartServer(gameId);
    refusals.delete(gameId);
    // A running setup hasn't recorded the EULA yet; the claim in `launch` then reports the setup.
    if (!guard.taskOf(gameId)) checkMayStart(gameId);
    wanted.add(gameId);
    await launch(gameId, replacesOther);
  }

  async function restartServer(gameId: string): Promise<void> {
    const run = activeProcess(gameId);
    if (!run) return startServer(gameId);
    checkMayStart(gameId);
    wanted.add(gameId);
    run.beginGracefulStop('Restarting server...');
  }

  function stopServer(gameId: string): void {
    wanted.delete(gameId);
    processes.get(gameId)?.beginGracefulStop('Stopping server...');
  }

  function runningProcess(gameId: string): ServerProcess {
    const run = processes.get(gameId);
    if (run?.status === 'running') return run;
    throw new CodedError('NOT_RUNNING', MINECRAFT_FAILURES.notRunning);
  }

  return {
    getServerState,
    startServer,
    stopServer,
    restartServer,
    runningProcess,

    async getRunningServer(exceptGameId: string | null) {
      const gameId = otherActiveGame(exceptGameId);
      return gameId ? { gameId, name: await context.nameOf(gameId) } : null;
    },

    async stopAllServersGracefully(isSystemEnding: boolean): Promise<void> {
      const limitMs = isSystemEnding ? SYSTEM_END_WAIT_MS : GRACEFUL_STOP_TIMEOUT_MS;
      appQuitting = true;
      wanted.clear();
      const stopping = [...processes.values()].map(async (run) => {
        run.beginGracefulStop('App is quitting, stopping server...');
        await run.waitForExit(limitMs);
        if (run.hasEnded) return;
        run.kill();
        await run.waitForExit(KILL_WAIT_MS);
      });
      await Promise.all(stopping);
    },
  };
}
