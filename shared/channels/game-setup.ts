/*
 * Each row describes a request: its channel, its method, the schemas of its arguments and the type
 * of its answer. No work happens here. Every row takes one string for the game, and the install
 * folder row adds a second one that may be null or missing; its answer holds a path that may be
 * null too. Steps with nothing further to report share one answer type.
 */
import { z } from 'zod';
import type {
  ConflictRecoveryResult,
  DetectedInstall,
  GameSetupState,
  LaunchResult,
  RuntimeRelease,
  UninstallResult,
} from '../games/game-setup.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

/**
 * A tuple through `as const`, so the sender's type asks for exactly one argument. The empty string
 * passes, as no minimum length is set.
 */
const game = [z.string()] as const;
/**
 * The type leaves no room for `success: false`. At run time this is an empty object, so many rows
 * can point to it.
 */
const done = answers<IpcResult<{ success: true }>>();

/** Finding games on this machine, and installing, repairing and starting them. */
export const gameSetupRows = {
  GAME_DETECT_INSTALLS: request(
    'game:detect-installs',
    'detectGameInstalls',
    game,
    answers<IpcResult<DetectedInstall[]>>(),
  ),
  GAME_CHECK_SETUP: request('game:check-setup', 'checkGameSetup', game, answers<IpcResult<GameSetupState>>()),
  GAME_RESCAN_INSTALLS: request('game:rescan-installs', 'rescanGameInstalls', game, done),
  GAME_INSTALL_DEPENDENCIES: request('game:install-dependencies', 'installGameDependencies', game, done),
  GAME_INSTALL_MOD: request('game:install-mod', 'installGameMod', game, done),
  GAME_UNINSTALL_MOD: request(
    'game:uninstall-mod',
    'uninstallGameMod',
    game,
    answers<IpcResult<UninstallResult>>(),
  ),
  GAME_RECOVER_CONFLICTS: request(
    'game:recover-conflicts',
    'recoverGameConflicts',
    game,
    answers<IpcResult<ConflictRecoveryResult>>(),
  ),
  GAME_CLEAN_REPAIR_MOD: request('game:clean-repair-mod', 'cleanRepairGameMod', game, done),
  GAME_REBUILD_IL2CPP_INTEROP: request('game:rebuild-il2cpp-interop', 'rebuildIl2cppInterop', game, done),
  GAME_LAUNCH: request('game:launch', 'launchGame', game, answers<IpcResult<LaunchResult>>()),
  GAME_OPEN_FOLDER: request('game:open-folder', 'openGameFolder', game, done),
  GAME_SET_INSTALL_DIR: request(
    'game:set-install-dir',
    'setGameInstallDir',
    [z.string(), z.string().nullish()],
    answers<IpcResult<{ path: string | null }>>(),
  ),
  GAME_FETCH_DEPENDENCY_LATEST: request(
    'game:fetch-dependency-latest',
    'fetchGameDependencyLatest',
    game,
    answers<IpcResult<RuntimeRelease | null>>(),
  ),
};
