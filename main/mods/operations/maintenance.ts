import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ConflictRecoveryResult, RemovalResult, UninstallResult } from '#shared/games/game-setup.ts';
import type { Log } from '#shared/log.ts';
import type { CodedError, IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import type { WindowsView } from '../diagnose/windows.ts';
import type { EngineHandler } from '../engine-handler.ts';
import {
  EpicAntiCheatUnsupportedError,
  InstallPathNotWritableError,
  XboxAntiCheatUnsupportedError,
} from '../find/install-errors.ts';
import type { ResolvedInstall } from '../find/resolve-install.ts';
import { invalidateDetectCache } from '../find/resolve-install.ts';
import { listSetAside } from '../install/conflict-backups.ts';
import { resolveModDownloadUrl } from '../install/mod-download.ts';
import type { FindHandler, HandlerWith } from './game-operation.ts';
import {
  faultText,
  Refusal,
  requireGame,
  requireHandler,
  requireInstall,
  requireRuntime,
} from './game-operation.ts';
import type { createGameOpsLock } from './game-ops-lock.ts';
import { GameOpTimeoutError } from './game-ops-lock.ts';
import type { GameReports } from './reports.ts';
import { guardGameNotRunning } from './running-guard.ts';

type Done = { success: true };
const DONE: Done = { success: true };

interface Dependencies {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  findHandler: FindHandler;
  withGameOpsLock: ReturnType<typeof createGameOpsLock>['withGameOpsLock'];
  windows: Pick<WindowsView, 'listRunningProcesses'>;
  reports: GameReports;
  log: Log;
}

interface Work<K extends keyof EngineHandler> {
  game: CatalogGame;
  handler: HandlerWith<K>;
  install: ResolvedInstall;
  signal: AbortSignal;
}

interface Operation<K extends keyof EngineHandler, T> {
  channel: string;
  needs: readonly K[];
  /** "No mod installer" */
  missing: string;
  failureCode: string;
  /** Checks the loader first. */
  needsRuntime?: boolean;
  /** Also works in a folder that the game has left. */
  orModLeftBehind?: boolean;
  run(work: Work<K>): Promise<T>;
}

const isAntiCheat = (error: unknown): error is CodedError =>
  error instanceof XboxAntiCheatUnsupportedError || error instanceof EpicAntiCheatUnsupportedError;

function requireAllRemoved({ failed }: RemovalResult): void {
  if (!failed.length) return;
  const message = fillParams(GAME_FAILURES.notRemoved, { files: failed.join(', ') });
  throw new Refusal('PARTIAL_REMOVE', message);
}

/**
 * All operations that change a game's folder: one at a time, never while the game runs, and aborted at their deadline.
 */
export function createMaintenance({
  catalogue,
  findHandler,
  withGameOpsLock,
  windows,
  reports,
  log,
}: Dependencies) {
  function explain(gameId: string, failureCode: string, error: unknown) {
    if (isAntiCheat(error)) {
      const distributor = error instanceof EpicAntiCheatUnsupportedError ? 'epic' : 'xbox';
      reports.event({ eventType: 'mod_install_blocked', gameId, props: { distributor, code: error.code } });
    }
    const speaksForItself =
      error instanceof Refusal || error instanceof InstallPathNotWritableError || isAntiCheat(error);
    return speaksForItself ? fail(error.code, error.message) : fail(failureCode, faultText(error));
  }

  const operation =
    <K extends keyof EngineHandler, T>(plan: Operation<K, T>) =>
    async (gameId: string): Promise<IpcResult<T>> => {
      const { channel, needs, missing, failureCode, needsRuntime, orModLeftBehind, run } = plan;
      const work = async (signal: AbortSignal): Promise<IpcResult<T>> => {
        try {
          const game = await requireGame(catalogue, gameId);
          const handler = requireHandler(findHandler, game, needs, missing);
          const install = await requireInstall(handler, game, { orModLeftBehind });
          if (needsRuntime) await requireRuntime(handler, game, install.path, 'loaderBeforeInstall');
          await guardGameNotRunning(windows, install.path);
          signal.throwIfAborted();
          return ok(await run({ game, handler, install, signal }));
        } catch (error) {
          return signal.aborted ? fail(failureCode, faultText(error)) : explain(gameId, failureCode, error);
        } finally {
          invalidateDetectCache(gameId);
        }
      };
      try {
        return await withGameOpsLock(work);
      } catch (error) {
        invalidateDetectCache(gameId);
        if (!(error instanceof GameOpTimeoutError)) return fail(failureCode, faultText(error));
        log('warn', 'Game op: deadline passed, queue released', { op: channel, gameId });
        return fail(error.code, error.message);
      }
    };

  async function installMod({ game, handler, install, signal }: Work<'installMod'>) {
    const { filesWritten, reaped = 0, reapFailed = 0 } = await handler.installMod(install.path, game, signal);
    reports.modDownload(game, install.source);
    return { gameId: game.id, filesWritten, reaped, reapFailed };
  }

  return {
    installDependencies: operation({
      channel: 'game:install-dependencies',
      needs: ['ensureRuntime'],
      missing: 'No dependency installer',
      failureCode: 'DEP_INSTALL_ERROR',
      async run({ game, handler, install, signal }): Promise<Done> {
        await handler.ensureRuntime(install.path, game, signal);
        return DONE;
      },
    }),

    installMod: operation({
      channel: 'game:install-mod',
      needs: ['installMod'],
      missing: 'No mod installer',
      failureCode: 'MOD_INSTALL_ERROR',
      needsRuntime: true,
      async run(work): Promise<Done> {
        log('info', 'Mod: installed', await installMod(work));
        return DONE;
      },
    }),

    uninstallMod: operation({
      channel: 'game:uninstall-mod',
      needs: ['uninstall'],
      missing: 'No uninstaller',
      failureCode: 'UNINSTALL_ERROR',
      orModLeftBehind: true,
      async run({ game, handler, install, signal }): Promise<UninstallResult> {
        const removal = await handler.uninstall(install.path, game, signal);
        requireAllRemoved(removal);
        return { ...removal, setAside: await listSetAside(install.path) };
      },
    }),

    recoverConflicts: operation({
      channel: 'game:recover-conflicts',
      needs: ['recoverConflicts'],
      missing: 'No conflict recovery',
      failureCode: 'CONFLICT_RECOVERY_ERROR',
      run: ({ game, handler, install, signal }): Promise<ConflictRecoveryResult> =>
        handler.recoverConflicts(install.path, game, signal),
    }),

    cleanRepairMod: operation({
      channel: 'game:clean-repair-mod',
      needs: ['deepClean', 'ensureRuntime', 'installMod'],
      missing: 'No clean & repair',
      failureCode: 'CLEAN_REPAIR_ERROR',
      async run(work): Promise<Done> {
        const { game, handler, install, signal } = work;
        // If the new files can't be downloaded, the working mod stays.
        await Promise.all([resolveModDownloadUrl(game), handler.fetchRuntimeLatest?.(game)]);
        const removal = await handler.deepClean(install.path, game, signal);
        requireAllRemoved(removal);
        await handler.ensureRuntime(install.path, game, signal);
        const { filesWritten } = await installMod(work);
        log('info', 'Mod: clean & repair completed', {
          gameId: game.id,
          cleanedPaths: removal.removed.length,
          filesWritten,
        });
        return DONE;
      },
    }),

    rebuildIl2cppInterop: operation({
      channel: 'game:rebuild-il2cpp-interop',
      needs: ['wipeIl2cppGenerated', 'installMod'],
      missing: 'No IL2CPP rebuild',
      failureCode: 'IL2CPP_REBUILD_ERROR',
      async run(work): Promise<Done> {
        await work.handler.wipeIl2cppGenerated(work.install.path, work.signal);
        const { gameId, filesWritten } = await installMod(work);
        log('info', 'Mod: IL2CPP interop rebuild completed', { gameId, filesWritten });
        return DONE;
      },
    }),
  };
}
