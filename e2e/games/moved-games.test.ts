/*
 * Installs a mod, moves the game and then checks, updates and uninstalls it in its new folder, for
 * games with different loaders. The whole list runs twice, once moved by Steam and once by hand,
 * on one desk that holds all the games. Nothing is installed again between the move and the check,
 * so the app has to recognise the mod from what it finds there.
 */
import { mkdir, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
// First of all: what is started below is then the application as it runs on Windows.
import '../harness/windows-app.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { look } from '../harness/practice-disk.ts';
import { openSetupDesk } from '../harness/setup-desk.ts';

/** One of each engine, two with a loader that has records of its own, and two with a proxy library. */
const GAMES = new Map([
  ['game-moss-and-mire', 'Moss & Mire'],
  ['game-rust-harbor', 'Rust Harbor'],
  ['game-coral-drift', 'Coral Drift'],
  ['game-web-over-the-city', 'Web Over the City'],
  ['game-gta-v-legacy', 'GTA V Legacy'],
  ['game-gta-san-andreas-native', 'GTA San Andreas'],
  ['game-call-of-duty-black-ops-3-zombies', 'Black Ops III Zombies'],
]);
/** The loader's settings, which the streamer changes as well. */
const LASTING = /UE4SS-settings\.ini$|Mods\/mods\.(txt|json)$/;

test.each(['by Steam', 'by hand'])(
  'a mod is still known, updated and removed after its game was moved %s',
  async (mover) => {
    const desk = await openSetupDesk(...GAMES.keys());
    const { screen, home, operationsOf, folderOf } = desk;

    // Moves the folder behind the app's back and then shows it the new place.
    async function moveByHand(id: string, name: string): Promise<string> {
      const folder = join(home, 'Games', name);
      await mkdir(join(home, 'Games'), { recursive: true });
      await rename(folderOf(name), folder);
      // Not awaited yet: the call ends only after the folder dialog is answered, which the next
      // line does. Awaiting it here would block the test.
      const chosen = screen.page.evaluate((game) => window.api.setGameInstallDir(game, null), id);
      await chooseFiles(screen, 'Select Game Install Folder', folder, []);
      expect(await chosen).toEqual({ ok: true, data: { path: folder } });
      return folder;
    }

    for (const [id, name] of GAMES) {
      const { installLoader, install, check, uninstall } = operationsOf(id);
      const before = await look(folderOf(name));
      await installLoader();
      expect(await install(), name).toMatchObject({ ok: true });
      const { data: installed } = (await check()) as { data: object };

      const folder = await (mover === 'by hand' ? moveByHand(id, name) : desk.moveInSteam(id, name));
      // Whatever describes the mod has to be the same as before the move; only `installPath` is
      // expected to be the new folder.
      const { hasMod, hasDependencies, modSourceHash, conflicts, dependency } = installed as never;
      expect(await check(), name).toMatchObject({
        data: { installPath: folder, hasMod, hasDependencies, modSourceHash, conflicts, dependency },
      });
      await desk.change({ id, modVersion: '9.1.0' });
      expect(await install(), name).toMatchObject({ ok: true });
      expect(await uninstall(), name).toMatchObject({ ok: true });
      // Drops settings such as `ue4ss/Mods/mods.txt`, which outlive an uninstall; all other files
      // must match the state before the installation, names and contents alike.
      const left = Object.entries(await look(folder)).filter(([rel]) => !LASTING.test(rel));
      expect(Object.fromEntries(left), name).toEqual(before);
    }
  },
  180_000,
);
