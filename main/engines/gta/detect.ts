/*
 * Looks for installed copies of a GTA game and describes the state of each. Steam, Epic and
 * Rockstar are searched at the same time, and their answers become a list of possible copies in
 * that order. For GTA V, copies of the other edition are then dropped. What remains is freed of
 * duplicates and of paths that don't exist, and each copy gets words about its runtime and mod.
 * The finders come in as one object, so a caller can replace the searches.
 */
import { pathExists } from '#node/paths.ts';
import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import type { GtaVEngineConfig } from '#shared/engine-config/gta-v.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { DetectedInstall } from '#shared/games/game-setup.ts';
import type { EpicInstalledApp } from '../../mods/find/epic.ts';
import {
  findEpicAppByInstallPath,
  findEpicGameInstallPathByAppName,
  listEpicInstalledApps,
} from '../../mods/find/epic.ts';
import type { RockstarSearch } from '../../mods/find/rockstar.ts';
import { findRockstarGtaInstallPath } from '../../mods/find/rockstar.ts';
import { findSteamGameInstallPath } from '../../mods/find/steam.ts';
import { inspectChaosMod } from './chaos-mod.ts';
import type { SanAndreasFamilyConfig } from './config.ts';
import {
  chaosModPin,
  editionOf,
  isSanAndreasConfig,
  isSanAndreasFamilyConfig,
  sanAndreasProgram,
  steamAppIdFor,
} from './config.ts';
import { GTA_V_EDITION_GUARDS, GTA_V_EDITION_LABEL, rockstarGtaVEditionOptions } from './editions.ts';
import { hasModAsync } from './files.ts';
import { sameInstallPath } from './install-paths.ts';
import { inspectSanAndreasRuntime } from './san-andreas-runtime.ts';
import { hasScriptHookVAsync } from './script-hook.ts';

/**
 * A search for one copy gives null when it finds nothing. The list of Epic apps has no null, and
 * may be empty.
 */
export interface GtaFinders {
  findSteamGameInstallPath: (steamAppId: string) => Promise<string | null>;
  listEpicInstalledApps: () => Promise<EpicInstalledApp[]>;
  findEpicGameInstallPathByAppName: (appName: string) => Promise<string | null>;
  findEpicAppByInstallPath: (path: string) => Promise<EpicInstalledApp | null>;
  findRockstarGtaInstallPath: (search: RockstarSearch) => Promise<string | null>;
}
export const GTA_FINDERS: GtaFinders = {
  findSteamGameInstallPath,
  listEpicInstalledApps,
  findEpicGameInstallPathByAppName,
  findEpicAppByInstallPath,
  findRockstarGtaInstallPath,
};

/**
 * A possible copy before it is checked. A null path means that this launcher found none, and such
 * entries are dropped later.
 */
type Copy = Pick<DetectedInstall, 'label' | 'source'> & { path: string | null };
const steamCopy = (path: string | null): Copy => ({ path, label: 'Steam', source: 'steam' });
const epicCopy = (path: string | null): Copy => ({ path, label: 'Epic Games', source: 'epic' });
const rockstarCopy = (path: string | null): Copy => ({ path, label: 'Rockstar Games', source: 'rockstar' });

async function findSanAndreas(find: GtaFinders, config: SanAndreasFamilyConfig): Promise<Copy[]> {
  const { steamAppId, epicAppName, launcherExe } = config;
  // The three searches don't depend on each other, so they run together. The Rockstar one goes by
  // two files, the launcher and the game's program.
  const [steam, epic, rockstar] = await Promise.all([
    find.findSteamGameInstallPath(steamAppId),
    find.findEpicGameInstallPathByAppName(epicAppName),
    find.findRockstarGtaInstallPath({ markerPaths: [launcherExe, sanAndreasProgram(config)] }),
  ]);
  return [steamCopy(steam), epicCopy(epic), rockstarCopy(rockstar)];
}

async function findGtaV(find: GtaFinders, config: GtaVEngineConfig): Promise<Copy[]> {
  const edition = editionOf(config);
  // Epic gives all its installed apps here, whatever game they are. The edition check below picks
  // out the right ones.
  const [steam, epicApps, rockstar] = await Promise.all([
    find.findSteamGameInstallPath(steamAppIdFor(config)),
    find.listEpicInstalledApps(),
    find.findRockstarGtaInstallPath(rockstarGtaVEditionOptions(edition)),
  ]);
  const copies = [
    steamCopy(steam),
    ...epicApps.map((app) => epicCopy(app.installLocation)),
    rockstarCopy(rockstar),
  ];
  // The launchers may have either edition installed.
  const areOurs = await Promise.all(copies.map(({ path }) => path && GTA_V_EDITION_GUARDS[edition](path)));
  // A null path is falsy in areOurs and goes too, as does any Epic app that isn't this edition of
  // the game.
  return copies.filter((_, index) => areOurs[index]);
}

async function describe(path: string, config: GtaEngineConfig): Promise<string[]> {
  const mod = (await hasModAsync(path, config)) ? 'KVR mod' : 'no mod';
  if (isSanAndreasFamilyConfig(config)) {
    // The native mod needs no CLEO Redux, so its copies say nothing about a runtime.
    if (!isSanAndreasConfig(config)) return ['Definitive Edition', mod];
    const { present, needsRepair } = await inspectSanAndreasRuntime(path, config);
    // Used only when the runtime isn't present: it tells a damaged one from one that is missing.
    const missing = needsRepair ? 'CLEO runtime needs repair' : 'CLEO runtime missing';
    return ['Definitive Edition', present ? 'CLEO Redux' : missing, mod];
  }
  const edition = editionOf(config);
  const runtime = (await hasScriptHookVAsync(path, edition)) ? 'GTA Runtime' : 'GTA Runtime missing';
  const pin = chaosModPin(config);
  // Undefined when the game pins no build. The words below would then say missing, so the returned
  // list leaves them out.
  const chaosMod = pin && (await inspectChaosMod(path, pin));
  const chaosModWords = chaosMod?.compatible
    ? 'ChaosMod V'
    : `ChaosMod V ${chaosMod?.present ? 'incompatible' : 'missing'}`;
  // A GTA V copy has three details, or four when a build of ChaosMod V is pinned.
  return [`${GTA_V_EDITION_LABEL[edition]} Edition`, runtime, ...(pin ? [chaosModWords] : []), mod];
}

/**
 * Gives the copies in the order of the search, each path once. An empty list means that none was
 * found.
 */
export async function detectInstalls(
  find: GtaFinders,
  { id }: CatalogGame,
  config: GtaEngineConfig,
): Promise<DetectedInstall[]> {
  const copies = isSanAndreasFamilyConfig(config)
    ? await findSanAndreas(find, config)
    : await findGtaV(find, config);
  const installs: DetectedInstall[] = [];
  for (const { path, label, source } of copies) {
    // The first launcher wins for a shared folder: if Steam and Rockstar both give the same path,
    // it is listed as the Steam copy.
    if (!path || installs.some((other) => sameInstallPath(other.path, path))) continue;
    // A launcher may still list a folder that has since been deleted.
    if (!(await pathExists(path))) continue;
    // The description reads several files, so it is made only for copies that stay in the list.
    installs.push({ gameId: id, path, label, source, details: await describe(path, config) });
  }
  return installs;
}
