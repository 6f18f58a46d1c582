import { join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import type { HostedGames } from '../../hosted-games/hosted-games.ts';
import type { EngineHandler } from '../../mods/engine-handler.ts';
import { getEngineHost } from '../../mods/engine-host.ts';
import { clearFootprint, clearInstall } from '../../mods/ledger/ledgers.ts';
import { openFolder } from '../open-folder.ts';
import { internalGameDir, removeBundle } from './bundle-folder.ts';
import { entryOf, installBundle } from './install-bundle.ts';

export function hostedGames(): HostedGames {
  const windows = getEngineHost().hostedGames;
  if (!windows) throw new Error(GAME_FAILURES.webGamesOff);
  return windows;
}

/** Web games with their files on this machine. Their folder is fixed, so any other path is ignored. */
export const kvrInternalHandler: EngineHandler = {
  resolvePath: internalGameDir,

  async inspect(_, game) {
    const installed = await pathExists(join(internalGameDir(game), entryOf(game)));
    return { installed, runtimePresent: true, runtimeManagedByUs: false };
  },

  installMod: (_, game, signal) => installBundle(game, signal),

  async uninstall(_, game) {
    const folder = internalGameDir(game);
    getEngineHost().hostedGames?.closeInternalGameWindow(game.id);
    try {
      await removeBundle(folder);
    } catch {
      return { removed: [], failed: [folder] };
    }
    clearFootprint(folder, game.id);
    clearInstall(game.id);
    return { removed: [folder], failed: [] };
  },

  async launch(_, game) {
    const folder = internalGameDir(game);
    if (!(await pathExists(join(folder, entryOf(game)))))
      throw new Error(fillParams(GAME_FAILURES.notInstalled, { game: game.name }));
    await hostedGames().openInternalGameWindow(game, folder);
    return { success: true };
  },

  openFolder: (_, game) => openFolder(internalGameDir(game)),
};
