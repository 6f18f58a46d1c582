/*
 * What the interface may ask about a Minecraft server, and what comes back. Most rows share a few
 * answer types: the state for starting and stopping, the configuration for lasting changes, the
 * progress for setup and migration, and a backup path for work on the world. Progress is also
 * pushed to all windows, and a request reads it again, or null, for a page that missed the push.
 */
import { z } from 'zod';
import type {
  McDefaultLocation,
  McJava,
  McServerConfig,
  McServerState,
  McSetupPlan,
  McSetupProgress,
} from '../minecraft/server.ts';
import type { IpcResult } from '../result.ts';
import { answers, push, request } from './row.ts';

/**
 * Refuses the empty string. The rows for the default location and the running server use a plain
 * string instead and let it pass.
 */
const gameId = z.string().min(1);
/**
 * Zero and negative numbers are refused, but fractions pass: 1.5 is accepted, 0 is not.
 */
const ramGb = z.number().positive();
/**
 * A name belongs to the mode 'username' only. { mode: 'username' } without one fails both
 * branches; { mode: 'off', username: 'x' } passes the first, which drops the name.
 */
const admin = z.union([
  z.object({ mode: z.enum(['first-join', 'off']) }),
  z.object({ mode: z.literal('username'), username: z.string() }),
]);

/**
 * Every field is required here, unlike in the setup schema below. `acceptEula` must be present,
 * but false passes as well, so a handler still has to look at its value. `maxPlayers` must be
 * whole: 20 passes, 2.5 and 0 don't.
 */
const mcNewServerSchema = z.object({
  gameId,
  targetDir: z.string().min(1),
  ramGb,
  maxPlayers: z.int().positive(),
  acceptEula: z.boolean(),
});
/**
 * { gameId: 'x' } alone passes, so a handler must cope with each of the other fields being
 * undefined. `java` works like `admin`: a path is required for 'manual' and dropped for 'auto' and
 * 'system'.
 */
const mcSetupSchema = z.object({
  gameId,
  targetDir: z.string().optional(),
  ramGb: ramGb.optional(),
  admin: admin.optional(),
  java: z
    .union([
      z.object({ kind: z.enum(['auto', 'system']) }),
      z.object({ kind: z.literal('manual'), path: z.string() }),
    ])
    .optional(),
  acceptEula: z.boolean().optional(),
});
/**
 * `javaPath` has three cases that a handler can tell apart: missing, null and a string. The other
 * optional fields refuse null.
 */
const mcConfigChangeSchema = z.object({
  gameId,
  ramGb: ramGb.optional(),
  installJava: z.boolean().optional(),
  javaPath: z.string().nullish(),
  maxPlayers: z.int().positive().optional(),
  admin: admin.optional(),
  autoStartOnLive: z.boolean().optional(),
});
/** Address and version are the catalogue's: a page doesn't decide which code runs. */
const plugin = z.object({ gameId });

export type McNewServer = z.output<typeof mcNewServerSchema>;
export type McSetupInput = z.output<typeof mcSetupSchema>;
/**
 * The id says which server is meant and is no part of the change itself, so it is left out here.
 */
export type McConfigChange = Omit<z.output<typeof mcConfigChangeSchema>, 'gameId'>;

const state = answers<IpcResult<McServerState>>();
const config = answers<IpcResult<McServerConfig>>();
const progress = answers<IpcResult<McSetupProgress>>();
const done = answers<IpcResult<{ success: true }>>();
/**
 * A null path still comes in a successful result, so check it before showing or opening it.
 */
const backup = answers<IpcResult<{ backupPath: string | null }>>();

/**
 * Removing a server wants `deleteFiles` spelled out: it has no default, and a request without it
 * is refused.
 */
export const minecraftRows = {
  MC_GET_SERVER_STATE: request('mc:get-server-state', 'mcGetServerState', [gameId], state),
  MC_SETUP_NEW_SERVER: request('mc:setup-new-server', 'mcSetupNewServer', [mcNewServerSchema], config),
  MC_PICK_SERVER_DIR: request('mc:pick-server-dir', 'mcPickServerDir', [], answers<IpcResult<string>>()),
  MC_ACCEPT_EULA: request('mc:accept-eula', 'mcAcceptEula', [gameId], config),
  MC_BROWSE_SERVER: request('mc:browse-server', 'mcBrowseServer', [gameId], config),
  MC_START_SERVER: request('mc:start-server', 'mcStartServer', [gameId], state),
  MC_STOP_SERVER: request('mc:stop-server', 'mcStopServer', [gameId], state),
  MC_RESTART_SERVER: request('mc:restart-server', 'mcRestartServer', [gameId], state),
  MC_SEND_CONSOLE: request(
    'mc:send-console',
    'mcSendConsole',
    [z.object({ gameId, command: z.string() })],
    done,
  ),
  MC_INSTALL_PLUGIN: request('mc:install-plugin', 'mcInstallPlugin', [plugin], config),
  MC_REINSTALL_PLUGIN: request('mc:reinstall-plugin', 'mcReinstallPlugin', [plugin], config),
  MC_UPDATE_CONFIG: request('mc:update-config', 'mcUpdateConfig', [mcConfigChangeSchema], config),
  MC_REMOVE_SERVER: request(
    'mc:remove-server',
    'mcRemoveServer',
    [z.object({ gameId, deleteFiles: z.boolean() })],
    answers<IpcResult<{ filesDeleted: boolean }>>(),
  ),
  MC_DETECT_JAVA: request('mc:detect-java', 'mcDetectJava', [], answers<IpcResult<McJava>>()),
  MC_INSTALL_JAVA: request(
    'mc:install-java',
    'mcInstallJava',
    [],
    answers<IpcResult<{ javaPath: string }>>(),
  ),
  MC_GET_DEFAULT_LOCATION: request(
    'mc:get-default-location',
    'mcGetDefaultLocation',
    [z.string()],
    answers<IpcResult<McDefaultLocation>>(),
  ),
  /** Which other game's server runs. */
  MC_GET_RUNNING_SERVER: request(
    'mc:get-running-server',
    'mcGetRunningServer',
    [z.string().nullish()],
    answers<IpcResult<{ gameId: string; name: string } | null>>(),
  ),
  MC_SWITCH_SERVER: request('mc:switch-server', 'mcSwitchServer', [gameId], state),
  MC_GET_SETUP_PLAN: request(
    'mc:get-setup-plan',
    'mcGetSetupPlan',
    [gameId],
    answers<IpcResult<McSetupPlan>>(),
  ),
  MC_SETUP_V2: request('mc:setup-v2', 'mcSetupV2', [mcSetupSchema], progress),
  MC_GET_SETUP_PROGRESS: request(
    'mc:get-setup-progress',
    'mcGetSetupProgress',
    [gameId],
    answers<IpcResult<McSetupProgress | null>>(),
  ),
  MC_MIGRATE_V2: request('mc:migrate-v2', 'mcMigrateV2', [gameId], progress),
  MC_OPEN_SERVER_FOLDER: request('mc:open-server-folder', 'mcOpenServerFolder', [gameId], done),
  MC_BACKUP_WORLD: request('mc:backup-world', 'mcBackupWorld', [gameId], backup),
  MC_RESET_WORLD: request('mc:reset-world', 'mcResetWorld', [gameId], backup),
  MC_REINSTALL_MAP: request('mc:reinstall-map', 'mcReinstallMap', [gameId], backup),
  MC_DISMISS_MAP_UPDATE: request('mc:dismiss-map-update', 'mcDismissMapUpdate', [gameId], config),
  MC_SETUP_PROGRESS: push('mc:setup-progress', 'onMcSetupProgress', 'all', answers<McSetupProgress>()),
};
