/*
 * Reads the Epic launcher's manifest files into a list of installed apps and searches that list by
 * display name, app name or folder. The finder's lookups share one cached list, so the disk is not
 * read for each question. Incomplete, unreadable or vanished installs are dropped while the list
 * is built, which lets the lookups rely on filled-in names and locations. A found app can then be
 * turned into a launch address.
 */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { isBelow, pathExists, samePath } from '#node/paths.ts';
import { cachedFor, singleFlight } from '#shared/async.ts';
import { log } from '../engine-host.ts';
import type { Machine } from '../machine.ts';
import { thisMachine } from '../machine.ts';
import { normalizeStoreGameName } from './store-name.ts';

/**
 * An install or removal can go unnoticed for this long.
 */
const APPS_TTL_MS = 15_000;

export type EpicInstalledApp = {
  displayName: string;
  installLocation: string;
  appName: string;
  catalogNamespace: string;
  catalogItemId: string;
  launchExecutable: string;
};

/** One of the launcher's manifests; null when it names no complete install. */
function parseEpicItemManifest(raw: string): EpicInstalledApp | null {
  let item: Record<string, unknown> | null;
  try {
    item = JSON.parse(raw);
  } catch {
    return null;
  }
  // A missing key or a value of another type becomes an empty string. The optional access covers a
  // file that contains just `null`, which parses without an error.
  const text = (key: string): string => {
    const value = item?.[key];
    return typeof value === 'string' ? value : '';
  };
  const app = {
    displayName: text('DisplayName'),
    installLocation: text('InstallLocation'),
    appName: text('AppName'),
    catalogNamespace: text('CatalogNamespace'),
    catalogItemId: text('CatalogItemId'),
    launchExecutable: text('LaunchExecutable'),
  };
  // Only a literal true marks an unfinished install; a manifest without the key counts as
  // complete.
  const complete = item?.bIsIncompleteInstall !== true;
  // Namespace, item id and executable may stay empty, since the launch address has a form without
  // the first two.
  return complete && app.displayName && app.installLocation && app.appName ? app : null;
}

async function listEpicAppsInDir(manifestsDir: string): Promise<EpicInstalledApp[]> {
  // A missing folder, as on a PC without the launcher, gives an empty list.
  const files = await readdir(manifestsDir).catch(() => []);
  const apps: EpicInstalledApp[] = [];
  for (const file of files) {
    if (!/\.item$/i.test(file)) continue;
    // A failed read becomes an empty string, which isn't valid JSON and so ends as null like a
    // broken manifest.
    const app = parseEpicItemManifest(await readFile(join(manifestsDir, file), 'utf8').catch(() => ''));
    // Compares only with apps already accepted. A manifest whose folder is gone therefore doesn't
    // shadow a later one with the same app name.
    if (!app || apps.some(({ appName }) => appName === app.appName)) continue;
    if (await pathExists(app.installLocation)) apps.push(app);
  }
  return apps;
}

function findEpicAppByName(apps: readonly EpicInstalledApp[], gameName: string): EpicInstalledApp | null {
  const wanted = normalizeStoreGameName(gameName);
  // A name that normalizes to nothing must find nothing; without the guard it would match any
  // display name that also normalizes to nothing.
  return (wanted && apps.find(({ displayName }) => normalizeStoreGameName(displayName) === wanted)) || null;
}

function findEpicAppByAppName(apps: readonly EpicInstalledApp[], appName: string): EpicInstalledApp | null {
  const wanted = appName.trim().toLowerCase();
  // Case and outer spaces of the wanted name don't matter: " KEA " becomes "kea" and finds "Kea".
  return (wanted && apps.find((app) => app.appName.toLowerCase() === wanted)) || null;
}

/** The address with which the launcher starts the app at once. */
export function epicLaunchUrl({ catalogNamespace, catalogItemId, appName }: EpicInstalledApp): string {
  // With "ns", "id" and "Kea" the identity is "ns:id:Kea", encoded below as "ns%3Aid%3AKea". If
  // either of the first two is empty, the app name stands alone.
  const identity =
    catalogNamespace && catalogItemId ? [catalogNamespace, catalogItemId, appName].join(':') : appName;
  return `com.epicgames.launcher://apps/${encodeURIComponent(identity)}?action=launch&silent=true`;
}

/** Finds what the Epic Games Launcher has installed. Nothing here throws: what can't be read counts as missing. */
export function createEpicFinder(machine: Machine) {
  const listEpicInstalledApps = cachedFor(
    APPS_TTL_MS,
    singleFlight(async (): Promise<EpicInstalledApp[]> => {
      if (machine.platform !== 'win32') return [];
      // An empty variable falls back to the default folder as well, not just an unset one.
      const programData = machine.env.ProgramData || 'C:\\ProgramData';
      const apps = await listEpicAppsInDir(
        join(programData, 'Epic', 'EpicGamesLauncher', 'Data', 'Manifests'),
      );
      if (apps.length) log('info', 'Epic launcher installs detected', { count: apps.length });
      return apps;
    }),
    { clock: machine.clock },
  );

  return {
    listEpicInstalledApps,

    async findEpicGameInstallPath(gameName: string): Promise<string | null> {
      const path = findEpicAppByName(await listEpicInstalledApps(), gameName)?.installLocation ?? null;
      if (path) log('info', 'Game install auto-detected via Epic launcher manifest', { gameName, path });
      return path;
    },

    async findEpicGameInstallPathByAppName(appName: string): Promise<string | null> {
      const path = findEpicAppByAppName(await listEpicInstalledApps(), appName)?.installLocation ?? null;
      if (path) log('info', 'Game install auto-detected via Epic catalog identity', { appName, path });
      return path;
    },

    async findEpicAppByInstallPath(path: string): Promise<EpicInstalledApp | null> {
      const apps = await listEpicInstalledApps();
      // Accepts the install folder itself or anything inside it, so a path to a game's subfolder
      // finds the game.
      const holds = ({ installLocation }: EpicInstalledApp) =>
        samePath(installLocation, path) || isBelow(installLocation, path);
      return apps.find(holds) ?? null;
    },
  };
}

/**
 * These share one finder and thus one cache. They can be taken off the object because they use its
 * closure and not `this`.
 */
export const {
  listEpicInstalledApps,
  findEpicGameInstallPath,
  findEpicGameInstallPathByAppName,
  findEpicAppByInstallPath,
} = createEpicFinder(thisMachine);
