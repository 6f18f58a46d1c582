/*
 * Finds the Minecraft game folders on a computer and describes their versions, mod loader, mods
 * and worlds, without writing anything. detectMinecraftInstalls takes the paths from
 * getCandidatePaths and passes them to scanLauncher, which knows whether a launcher's folder is
 * itself a game, holds instances or holds profiles. scanMcDir then does the description, and for
 * profiles scanModrinthProfile corrects it from their own file. findVanillaFolder uses the same
 * paths and the same validity test.
 */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import { readJson } from '#node/files.ts';
import { pathExists } from '#node/paths.ts';
import { filterAsync, isDirectory, namesIn } from '../files/disk.ts';
import type { McMachine } from '../machine.ts';

type Launcher = 'vanilla' | 'prism' | 'multimc' | 'curseforge' | 'modrinth';
/** In this order: the files of NeoForge also say "forge", those of Quilt "fabric". */
const MOD_LOADERS = ['neoforge', 'quilt', 'fabric', 'forge'] as const;

export type MinecraftInstall = {
  path: string;
  launcher: Launcher;
  versions: string[];
  /** Null for a folder without versions. */
  modLoader: (typeof MOD_LOADERS)[number] | 'vanilla' | null;
  modsCount: number;
  hasWorlds: boolean;
};

type Computer = Pick<McMachine, 'platform' | 'env' | 'home'>;

/**
 * Both fields may be absent, so even an empty object is a profile; a field of the wrong type makes
 * the whole one invalid.
 */
const profile = z.object({ game_version: z.string().optional(), loader: z.string().optional() });
const wrappedProfile = z.object({ metadata: z.unknown().optional() });

function dataFolder({ platform, env, home }: Computer): string {
  // An empty APPDATA must fall back as well, hence not "??".
  if (platform === 'win32') return env.APPDATA || join(home, 'AppData', 'Roaming');
  return platform === 'darwin' ? join(home, 'Library', 'Application Support') : join(home, '.local', 'share');
}

/** Null where the launcher doesn't exist for this system. */
function getCandidatePaths(computer: Computer): Record<Launcher, string | null> {
  const { platform, home } = computer;
  const data = dataFolder(computer);
  const bySystem = <T>(windows: T, mac: T, other: T): T => {
    if (platform === 'win32') return windows;
    return platform === 'darwin' ? mac : other;
  };
  const curseforge = join('curseforge', 'minecraft', 'Install');
  // The lower-case "multimc" matters on Linux, where file names are usually case-sensitive.
  return {
    vanilla: bySystem(join(data, '.minecraft'), join(data, 'minecraft'), join(home, '.minecraft')),
    prism: join(data, 'PrismLauncher', 'instances'),
    multimc: join(data, bySystem('MultiMC', 'MultiMC', 'multimc'), 'instances'),
    curseforge: bySystem(join(home, curseforge), join(data, curseforge), null),
    modrinth: join(data, 'com.modrinth.theseus', 'profiles'),
  };
}

async function detectModLoader(folder: string, versions: string[]): Promise<MinecraftInstall['modLoader']> {
  // Null stands for a missing versions folder. One that exists but is empty passes the loop and
  // gives "vanilla".
  if (!(await isDirectory(folder))) return null;
  for (const version of versions) {
    // The file has the name of its folder, as in "1.21/1.21.json". One that can't be read counts
    // as empty text, and the next version is tried.
    const text = (
      await readFile(join(folder, version, `${version}.json`), 'utf8').catch(() => '')
    ).toLowerCase();
    // The order of MOD_LOADERS decides, not the position in the text: a file with both "forge" and
    // "neoforge" gives "neoforge". The first version that names a loader settles it for the whole
    // install.
    const loader = MOD_LOADERS.find((name) => text.includes(name));
    if (loader) return loader;
  }
  return 'vanilla';
}

const subfoldersOf = async (folder: string): Promise<string[]> =>
  filterAsync(await namesIn(folder), (name) => isDirectory(join(folder, name)));

/**
 * Only names that end in ".jar" count as mods, so "map.jar.disabled" is left out.
 */
async function scanMcDir(path: string, launcher: Launcher): Promise<MinecraftInstall> {
  const versions = await subfoldersOf(join(path, 'versions'));
  return {
    path,
    launcher,
    versions,
    modLoader: await detectModLoader(join(path, 'versions'), versions),
    modsCount: (await namesIn(join(path, 'mods'))).filter((name) => name.endsWith('.jar')).length,
    hasWorlds: await isDirectory(join(path, 'saves')),
  };
}

async function scanModrinthProfile(path: string): Promise<MinecraftInstall[]> {
  // Undefined fails the schema below, so a folder without a readable profile gives an empty list,
  // which flat() drops in scanLauncher.
  const content = await readJson(join(path, 'profile.json')).catch(() => undefined);
  // The fields may lie under "metadata" or at the top: both {"metadata": {"loader": "fabric"}} and
  // {"loader": "fabric"} give "fabric".
  const { data } = profile.safeParse(wrappedProfile.safeParse(content).data?.metadata ?? content);
  if (!data) return [];
  const versions = data.game_version ? [data.game_version] : [];
  // The loader has its own field here, so it is compared whole. An unknown or absent one counts as
  // "vanilla".
  const modLoader = MOD_LOADERS.find((name) => name === data.loader?.toLowerCase()) ?? 'vanilla';
  // The profile's version and loader stand after the spread and so replace those read from the
  // versions folder, while the mods and worlds found there are kept.
  return [{ ...(await scanMcDir(path, 'modrinth')), versions, modLoader }];
}

const isValidMcDir = async (folder: string): Promise<boolean> =>
  (await pathExists(join(folder, 'versions'))) || pathExists(join(folder, 'launcher_profiles.json'));

async function scanLauncher(launcher: Launcher, folder: string): Promise<MinecraftInstall[]> {
  // For these two the candidate path is the game folder itself, so they give one install at most.
  if (launcher === 'vanilla' || launcher === 'curseforge') {
    return (await isValidMcDir(folder)) ? [await scanMcDir(folder, launcher)] : [];
  }
  const entries = (await subfoldersOf(folder)).map((name) => join(folder, name));
  if (launcher === 'modrinth') return (await Promise.all(entries.map(scanModrinthProfile))).flat();
  // These launchers keep the versions outside their instances, so the game folder is enough.
  const games = await filterAsync(
    entries.map((instance) => join(instance, '.minecraft')),
    isDirectory,
  );
  return Promise.all(games.map((game) => scanMcDir(game, launcher)));
}

/** The game folders of the common launchers. What can't be read isn't found. */
export async function detectMinecraftInstalls(computer: Computer): Promise<MinecraftInstall[]> {
  const folders = getCandidatePaths(computer);
  const installs: MinecraftInstall[] = [];
  // This order is also that of the result, since one launcher is scanned after the other.
  for (const launcher of ['vanilla', 'prism', 'multimc', 'curseforge', 'modrinth'] as const) {
    const folder = folders[launcher];
    if (folder) installs.push(...(await scanLauncher(launcher, folder)));
  }
  return installs;
}

/** The game folder of Minecraft's own launcher, whose server list the setup extends. */
export async function findVanillaFolder(computer: Computer): Promise<string | null> {
  const { vanilla } = getCandidatePaths(computer);
  return vanilla && (await isValidMcDir(vanilla)) ? vanilla : null;
}
