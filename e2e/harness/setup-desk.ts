import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { PracticeLibrary } from '#local-service/mods/practice-library.ts';
import { writeFiles } from '#node/testing/temporary-folder.ts';
// First of all: what is started below is then the application as it runs on Windows.
import './windows-app.ts';
import { until } from './app.ts';
import { openGameDeskOn } from './game-desk.ts';
import { moveInSteam } from './move-in-steam.ts';
import { practiceDisk } from './practice-disk.ts';

const SYSTEM_TOOLS = {
  'powershell.exe': `exec '${process.execPath}' '${join(process.cwd(), 'e2e/harness/practice-powershell.mjs')}' "$@"`,
  'reg.exe': 'cat "$HOME/registry"',
};

/** A practice Windows with these games in its Steam library, and the window that sets them up. */
export async function openSetupDesk(...onDisk: string[]) {
  const disk = await practiceDisk();
  const { home } = disk;
  const steam = join(home, 'Steam');
  // Before the start: the home page looks for Steam at once, and a miss is remembered for a minute.
  await writeFiles(steam, {
    'steamapps/libraryfolders.vdf': `"libraryfolders" { "0" { "path" "${steam}" } }`,
  });
  await writeFiles(home, { programs: '', registry: '', 'blocked-files': '' });
  for (const [name, line] of Object.entries(SYSTEM_TOOLS))
    await writeFile(join(home, 'bin', name), `#!/bin/sh\n${line}\n`, { mode: 0o755 });

  const desk = await openGameDeskOn(disk);
  const { screen, control, games } = desk;
  const { page } = screen;
  await new PracticeLibrary(steam).layOut(games.filter(({ id }) => onDisk.includes(id)));
  const rescan = (gameId: string) => page.evaluate((id) => window.api.rescanGameInstalls(id), gameId);
  for (const gameId of onDisk) await rescan(gameId);

  const textOf = (selector: string) =>
    page.$$eval(selector, (found) => found.map((one) => (one as HTMLElement).innerText).join('\n'));
  const holds =
    (selector: string) =>
    (...texts: string[]) =>
      until(texts.join(' and '), async () => {
        const present = await textOf(selector);
        return texts.every((text) => present.includes(text));
      }).catch(async (error: Error) => {
        throw new Error(`${error.message} in: ${await textOf(selector)}`);
      });

  /** Waits until the button is enabled, and presses it by keyboard. */
  async function press(text: string): Promise<void> {
    await until(`the button "${text}"`, () =>
      page.evaluate(async (wanted) => {
        const buttons = (document.querySelector('dialog[open]') ?? document).querySelectorAll('button');
        const button = [...buttons].find(
          (one) => !one.disabled && [one.ariaLabel, ...one.innerText.split('\n')].includes(wanted),
        );
        button?.focus();
        // A view that has just appeared may still move the focus.
        await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
        return button === document.activeElement;
      }, text),
    ).catch(async (error: Error) => {
      throw new Error(`${error.message} in: ${(await textOf('dialog[open]')) || (await screen.text())}`);
    });
    await page.keyboard.press('Enter');
  }

  return {
    ...desk,
    folderOf: (folder: string) => join(steam, 'steamapps', 'common', folder),
    press,
    textOf,
    dialogShows: holds('dialog[open]'),
    checklistShows: holds('section[aria-label="Game setup"]'),
    dialogCloses: () => until('the dialog’s end', async () => !(await page.$('dialog[open]'))),
    focused: () =>
      page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent),

    /** Makes it the library's only game, and opens its page while it doesn't run. */
    async openPage(gameId: string): Promise<void> {
      control.edit(SEEDED_LOGIN.email, (account) => {
        account.userGames = [{ gameId }];
        account.giftNotices = [];
      });
      await rescan(gameId);
      await page.setViewport({ width: 1536, height: 960 });
      await page.reload();
      await screen.press('Edit gift events');
      await screen.sees('Game setup');
    },
    async moveInSteam(gameId: string, folder: string): Promise<string> {
      const { steamAppId } = games.find(({ id }) => id === gameId) ?? {};
      const moved = await moveInSteam(steam, steamAppId ?? '', folder);
      await rescan(gameId);
      return moved;
    },
    /** Waits until it is found: Epic's list was read at the start, and is cached for a while. */
    async addEpicCopy(name: string, folder: string): Promise<void> {
      await writeFiles(join(home, 'ProgramData/Epic/EpicGamesLauncher/Data/Manifests'), {
        '1.item': JSON.stringify({ DisplayName: name, InstallLocation: folder, AppName: 'Anchovy' }),
      });
      const gameId = games.find((game) => game.name === name)?.id ?? '';
      async function isFound() {
        await rescan(gameId);
        const found = await desk.operationsOf(gameId).detect();
        return found.ok && found.data.some(({ path }) => path === folder);
      }
      await until('the Epic copy', isFound, 45_000);
    },
    /** This program has run for five minutes; without one, none runs. */
    runProgram: (path?: string) =>
      writeFile(join(home, 'programs'), path ? `${path}|${Date.now() - 300_000}` : ''),
    /** Only an administrator can let the streamer write there. */
    protect: (folder: string, prompt: 'accept' | 'decline') =>
      writeFiles(home, { 'read-only': folder, prompt }),
    turnOnSmartAppControl: (...blockedFiles: string[]) =>
      writeFiles(home, {
        registry: 'VerifiedAndReputablePolicyState REG_DWORD 0x1',
        'blocked-files': blockedFiles.join('\n'),
      }),
  };
}
