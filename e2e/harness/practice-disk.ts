import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished } from 'vitest';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { until } from './app.ts';

export interface SteamGame {
  appId: string;
  folder: string;
  files: Readonly<Record<string, string>>;
}

/** A home folder with the games in its Steam library, and with the system's way to open things, which takes notes. */
export async function practiceDisk(...games: SteamGame[]) {
  const home = await mkdtemp(join(tmpdir(), 'kelvori-home-'));
  onTestFinished(() => rm(home, { recursive: true, force: true }));
  const steam = join(home, '.local', 'share', 'Steam');
  const folderOf = (folder: string) => join(steam, 'steamapps', 'common', folder);
  await mkdir(join(steam, 'steamapps'), { recursive: true });
  await writeFile(
    join(steam, 'steamapps', 'libraryfolders.vdf'),
    `"libraryfolders" { "0" { "path" "${steam}" } }`,
  );
  const manifestOf = ({ appId }: SteamGame) => join(steam, 'steamapps', `appmanifest_${appId}.acf`);
  async function installGame(game: SteamGame): Promise<void> {
    await writeFile(manifestOf(game), `"AppState" { "installdir" "${game.folder}" }`);
    await writeFiles(folderOf(game.folder), game.files);
  }
  for (const game of games) await installGame(game);
  await mkdir(join(home, 'bin'));
  await writeFile(join(home, 'bin', 'xdg-open'), `#!/bin/sh\nprintf %s "$1" > '${home}/opened'\n`, {
    mode: 0o755,
  });
  return {
    home,
    folderOf,
    installGame,
    /** As Steam does: what others have put into the folder stays. */
    async removeGame(game: SteamGame): Promise<void> {
      await rm(manifestOf(game));
      for (const name of Object.keys(game.files)) await rm(join(folderOf(game.folder), name));
    },
    env: {
      HOME: home,
      PATH: `${join(home, 'bin')}:${process.env.PATH}`,
      ProgramData: join(home, 'ProgramData'),
      LOCALAPPDATA: join(home, 'AppData'),
    },
    /** What the system was asked to open, once. */
    async opened(): Promise<string> {
      const address = await until('what is opened', () => readFile(join(home, 'opened'), 'utf8'));
      await rm(join(home, 'opened'));
      return address;
    },
  };
}

/** A game's files, without the copies that are kept for the streamer. */
export async function look(folder: string): Promise<Record<string, string>> {
  const files = Object.entries(await filesBelow(folder));
  return Object.fromEntries(files.filter(([name]) => !name.startsWith('.kvr-conflict-backups')));
}
