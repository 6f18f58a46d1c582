import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

const valuesOf = (text: string, key: string): string[] =>
  [...text.matchAll(new RegExp(`"${key}"\\s+"([^"]*)"`, 'g'))].map(([, value = '']) => value);

/** The library folders that one `libraryfolders.vdf` names; fails when it can't be read. */
export const parseLibraryFoldersVdf = async (vdfPath: string): Promise<string[]> => [
  ...new Set(valuesOf(await readFile(vdfPath, 'utf8'), 'path')),
];

/** The name of the folder under `common` that an app's manifest claims. */
export const parseAppManifestAcf = async (acfPath: string): Promise<string | null> => {
  const text = await readFile(acfPath, 'utf8').catch(() => '');
  return valuesOf(text, 'installdir')[0] || null;
};

/** Whether the path lies in a game folder that a Steam library's manifests claim; a copied folder doesn't. */
export async function isSteamLibraryInstall(installPath: string): Promise<boolean> {
  const found = /^(.*[\\/]steamapps)[\\/]+common[\\/]+([^\\/]+)/is.exec(installPath);
  if (!found) return false;
  const [, steamapps = '', game = ''] = found;
  for (const file of await readdir(steamapps).catch(() => [])) {
    if (!/^appmanifest_\d+\.acf$/i.test(file)) continue;
    const claimed = await parseAppManifestAcf(join(steamapps, file));
    if (claimed?.toLowerCase() === game.toLowerCase()) return true;
  }
  return false;
}
