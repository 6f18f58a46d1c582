/*
 * Finds mods below the installed UE4SS and tells what is there. Each lookup starts with
 * findUe4ssHome, and without a home the answer is that there is no mod. Paths are passed around
 * relative to the game's folder with forward slashes, and placeOf turns them into places on disk.
 */
import { readdir, readFile } from 'node:fs/promises';
import { pathExists } from '#node/paths.ts';
import type { UnrealEngineConfig } from '#shared/engine-config/unreal.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { findUe4ssHome } from './ue4ss-files.ts';

type Mod = Pick<UnrealEngineConfig, 'binariesPath' | 'modFolder'>;

export const modFolderIn = (home: string, { modFolder }: Mod): string => `${home}/Mods/${modFolder}`;

/** The mod's first script, where the installed UE4SS looks for it. Both spellings are in use. */
export async function findModMain(folder: string, config: Mod): Promise<string | null> {
  const home = await findUe4ssHome(folder, config);
  if (!home) return null;
  // The first spelling that exists wins. Where the file system ignores case, "scripts" also
  // matches a folder named "Scripts", so the result may differ from the name on disk.
  for (const scripts of ['scripts', 'Scripts']) {
    const main = `${modFolderIn(home, config)}/${scripts}/main.lua`;
    if (await pathExists(placeOf(folder, main))) return main;
  }
  return null;
}

/** The files by which UE4SS recognises a mod. */
const ENTRIES = ['scripts/main.lua', 'Scripts/main.lua', 'dlls/main.dll'];

/** The entry files of all mods but this one, whoever has installed them. */
export async function listOtherMods(folder: string, config: Mod): Promise<string[]> {
  const home = await findUe4ssHome(folder, config);
  // A Mods folder that can't be read counts as empty.
  const names = home ? await readdir(placeOf(folder, `${home}/Mods`)).catch(() => []) : [];
  // Each name gives three candidates, one per entry file. Plain files such as "mods.txt" are among
  // the names too, and drop out because nothing exists below them.
  const candidates = names
    .filter((name) => name.toLowerCase() !== config.modFolder.toLowerCase())
    .flatMap((name) => ENTRIES.map((entry) => `${home}/Mods/${name}/${entry}`));
  const exist = await Promise.all(candidates.map((rel) => pathExists(placeOf(folder, rel))));
  return candidates.filter((_, index) => exist[index]);
}

export const hasMod = async (folder: string, config: Mod): Promise<boolean> =>
  (await findModMain(folder, config)) !== null;

export async function installedModVersion(folder: string, config: Mod): Promise<string | undefined> {
  const home = await findUe4ssHome(folder, config);
  if (!home) return undefined;
  const path = placeOf(folder, `${modFolderIn(home, config)}/kelvori-version.txt`);
  // A missing file reads as an empty text, which the pattern then turns down.
  const version = (await readFile(path, 'utf8').catch(() => '')).trim();
  // Two or three numbers are accepted: "1.4" and "1.4.2" pass, "1" and "1.4.2-beta" give
  // undefined.
  return /^\d+(\.\d+){1,2}$/.test(version) ? version : undefined;
}
