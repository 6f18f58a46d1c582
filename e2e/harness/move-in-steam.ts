import { mkdir, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/** Moves a game to another drive, as Steam does: what others have put into its folder goes along. */
export async function moveInSteam(steam: string, appId: string, folder: string): Promise<string> {
  const drive = `${steam} on D`;
  const steamapps = join(drive, 'steamapps');
  await mkdir(join(steamapps, 'common'), { recursive: true });
  for (const moved of [`appmanifest_${appId}.acf`, `common/${folder}`])
    await rename(join(steam, 'steamapps', moved), join(steamapps, moved));
  await writeFile(
    join(steam, 'steamapps', 'libraryfolders.vdf'),
    `"libraryfolders" { "0" { "path" "${steam}" } "1" { "path" "${drive}" } }`,
  );
  return join(steamapps, 'common', folder);
}
