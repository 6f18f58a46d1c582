import { join } from 'node:path';
import { parseCallOfDutyZombiesEngineConfig } from '#shared/engine-config/black-ops-3.ts';
import { getGameRuntime } from '../../../mods/game-registry.ts';
import { getInstallPath } from '../../../mods/ledger/ledgers.ts';

const STEAM_APP_ID = '311210';

export interface BlackOps3Context {
  gameId: string;
  installPath: string;
  executablePath: string;
  versionPath: string;
  logPath: string;
}

/** Where the game's events go; fails in the streamer's words. */
export function blackOps3Context(gameId: string | null | undefined): BlackOps3Context {
  if (!gameId) throw new Error('A game id is required for Call of Duty Zombies events.');
  const runtime = getGameRuntime(gameId);
  if (runtime?.engine !== 'call_of_duty_zombies') {
    throw new Error(`No Call of Duty Zombies runtime profile is registered for ${gameId}.`);
  }
  const config = parseCallOfDutyZombiesEngineConfig(runtime.engineConfig);
  if (!config) throw new Error(`The ${gameId} Zombies profile is not supported.`);
  if (runtime.steamAppId !== STEAM_APP_ID) {
    throw new Error(`The ${gameId} Zombies profile has an invalid Steam identity.`);
  }
  const installPath = getInstallPath(gameId) ?? getInstallPath(runtime.id);
  if (!installPath) throw new Error('Install Call of Duty: Black Ops III Zombies through Kelvori first.');
  return {
    gameId: runtime.id,
    installPath,
    executablePath: join(installPath, config.exeName),
    versionPath: join(installPath, ...config.install.path.split('/'), 'kelvori-version.txt'),
    logPath: join(installPath, ...config.transport.logFile.split('/')),
  };
}
