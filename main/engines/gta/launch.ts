import { join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import type { GtaVEngineConfig } from '#shared/engine-config/gta-v.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { getEngineHost, log } from '../../mods/engine-host.ts';
import { epicLaunchUrl } from '../../mods/find/epic.ts';
import { openFolder as openWithSystem } from '../open-folder.ts';
import { steamLaunchUrl } from '../steam-address.ts';
import type { SanAndreasFamilyConfig } from './config.ts';
import { editionOf, isSanAndreasFamilyConfig, steamAppIdFor } from './config.ts';
import type { GtaFinders } from './detect.ts';
import { GTA_V_EDITION_EXE, GTA_V_EDITION_GUARDS } from './editions.ts';
import { chaosModHookBlacklistApplies, ensureChaosModHookBlacklist } from './hook-blacklist.ts';
import { isSteamLibraryPath, sameInstallPath } from './install-paths.ts';

interface Copy {
  find: GtaFinders;
  folder: string;
  /** Where Steam has the game, which may be another copy. */
  steamFolder: string | null;
}

const open = (address: string): Promise<void> => getEngineHost().openExternal(address);

async function launchSanAndreas({ find, folder, steamFolder }: Copy, config: SanAndreasFamilyConfig) {
  const { epicAppName, launcherExe, steamAppId } = config;
  const epicApp = await find.findEpicAppByInstallPath(folder);
  if (epicApp?.appName.toLowerCase() === epicAppName.toLowerCase()) return open(epicLaunchUrl(epicApp));
  const launcher = join(folder, launcherExe);
  if (await pathExists(launcher)) return openWithSystem(launcher);
  if (!steamFolder && isSteamLibraryPath(folder)) return open(steamLaunchUrl(steamAppId));
  throw new Error(
    steamFolder
      ? fillParams(LOADER_FAILURES.sanAndreasOtherCopy, { folder: steamFolder, program: launcherExe })
      : fillParams(LOADER_FAILURES.sanAndreasNoLauncher, { program: launcherExe, folder }),
  );
}

async function launchGtaV({ find, folder }: Copy, config: GtaVEngineConfig) {
  const edition = editionOf(config);
  const epicApp = await find.findEpicAppByInstallPath(folder);
  if (epicApp && (await GTA_V_EDITION_GUARDS[edition](folder))) return open(epicLaunchUrl(epicApp));
  for (const name of ['PlayGTAV.exe', GTA_V_EDITION_EXE[edition]]) {
    const program = join(folder, name);
    if (await pathExists(program)) return openWithSystem(program);
  }
  return open(steamLaunchUrl(steamAppIdFor(config)));
}

/** Starts this copy and no other: the mod is only in this one. */
export async function launch(
  find: GtaFinders,
  folder: string,
  game: CatalogGame,
  config: GtaEngineConfig,
): Promise<void> {
  if (chaosModHookBlacklistApplies(config)) {
    await ensureChaosModHookBlacklist(folder).catch((error) => {
      log('warn', 'ChaosMod V: could not write the hook blacklist', {
        gameId: game.id,
        error: errorText(error),
      });
    });
  }
  const steamFolder = await find.findSteamGameInstallPath(steamAppIdFor(config));
  const isSanAndreas = isSanAndreasFamilyConfig(config);
  const isSteamCopy = steamFolder !== null && sameInstallPath(steamFolder, folder);
  if (isSteamCopy && (isSanAndreas || (await GTA_V_EDITION_GUARDS[editionOf(config)](folder)))) {
    return open(steamLaunchUrl(steamAppIdFor(config)));
  }
  const copy = { find, folder, steamFolder };
  return isSanAndreas ? launchSanAndreas(copy, config) : launchGtaV(copy, config);
}
