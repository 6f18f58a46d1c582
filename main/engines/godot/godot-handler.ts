/*
 * Connects Godot games to the common handler interface: finding, inspecting, installing, launching
 * and removing. Being installed is judged from the disk by one shared check, which both detection
 * and inspection use. Installing and uninstalling are passed on to the install module, and the
 * finder is a parameter so that a caller can replace it.
 */
import { join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { GodotEngineConfig } from '#shared/engine-config/godot.ts';
import { parseGodotEngineConfig } from '#shared/engine-config/godot.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fillParams } from '#shared/text-key.ts';
import type { EngineHandler } from '../../mods/engine-handler.ts';
import { getEngineHost } from '../../mods/engine-host.ts';
import { findSteamGameInstallPath } from '../../mods/find/steam.ts';
import { missingProgram } from '../missing-program.ts';
import { openFolder } from '../open-folder.ts';
import { startProgram } from '../start-program.ts';
import { steamLaunchUrl } from '../steam-address.ts';
import { installMod, uninstall } from './install.ts';
import { autoloadRegistered } from './override-file.ts';
import { godotConfig, scriptPath } from './paths.ts';

/** The mod needs both: its script, and the entry that starts it. */
const isInstalled = async (folder: string, config: GodotEngineConfig): Promise<boolean> =>
  (await pathExists(scriptPath(folder, config))) && (await autoloadRegistered(folder, config));

async function launch(folder: string, game: CatalogGame): Promise<{ success: true }> {
  // A Steam game is started through its Steam address, even when the program is there. The path
  // below serves games without a Steam id.
  if (game.steamAppId) {
    await getEngineHost().openExternal(steamLaunchUrl(game.steamAppId));
    return { success: true };
  }
  const { exeName } = godotConfig(game);
  const program = join(folder, exeName);
  // Checked first so that the error names the program and the full path.
  if (!(await pathExists(program)))
    throw new Error(fillParams(GAME_FAILURES.programNotAt, { program: exeName, path: program }));
  await startProgram(program);
  return { success: true };
}

/** Godot games start the mod's script themselves: there is no loader. */
export const createGodotHandler = (find = { findSteamGameInstallPath }): EngineHandler => ({
  // Throws for a game without a valid Godot config, whereas detection gives an empty list for one.
  validateInstallPath: (folder, game) => missingProgram(folder, [godotConfig(game).exeName]),

  async detect({ id, engineConfig, steamAppId }) {
    const config = parseGodotEngineConfig(engineConfig);
    // The search goes by Steam id alone, so a game without one is not detected.
    const path = config && steamAppId ? await find.findSteamGameInstallPath(steamAppId) : null;
    // The path that Steam gives counts only if the program is really in it.
    if (!config || !path || !(await pathExists(join(path, config.exeName)))) return [];
    const mod = (await isInstalled(path, config)) ? 'mod installed' : 'no mod';
    return [
      { gameId: id, path, label: 'Steam', source: 'steam', details: ['Godot override.cfg loader', mod] },
    ];
  },

  async inspect(folder, game) {
    const installed = await isInstalled(folder, godotConfig(game));
    // There is no loader that could be absent, so the runtime counts as present whether or not the
    // mod is installed.
    return { installed, runtimePresent: true, runtimeManagedByUs: false };
  },

  installMod,
  uninstall,
  launch,
  openFolder,
});

export const godotHandler = createGodotHandler();
