/*
 * Checks the process scan with made-up PowerShell output: how callers share scans, how lines
 * become processes and how a game is found by its folder. Where the order of answers matters, the
 * run function leaves each promise open and the test settles it by its index.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { testMachine } from '../testing/machine.ts';
import { createProcessScan, gameStartUnder, isProcessRunningUnder } from './process-scan.ts';

/** The test ends each scan, with one program that tells which scan it was. */
async function slowScans() {
  const scans: ((output: string) => void)[] = [];
  const pc = await testMachine({ run: () => new Promise((resolve) => scans.push(resolve)) });
  return { ...pc, scans, scan: createProcessScan(pc.machine) };
}

test('callers share a list, unless they need a fresh one', async () => {
  const { scan, scans, clock } = await slowScans();
  // The second call joins the scan of the first, while the fresh one starts its own: two scans for
  // three callers.
  const [first, second] = [scan.listRunningProcesses(), scan.listRunningProcesses()];
  const fresh = scan.listRunningProcesses({ fresh: true });
  expect(scans).toHaveLength(2);
  scans[1]?.('C:\\New.exe|2\r\n');
  await fresh;
  // The older scan ends last, and its list is already out of date.
  scans[0]?.('C:\\Old.exe|1\r\n');
  expect(await first).toEqual(await second);
  expect(await scan.listRunningProcesses()).toEqual([{ path: 'c:\\new.exe', started: 2 }]);
  // A list must be younger than 10000 ms to be reused, so at exactly that age a third scan starts.
  await clock.advance(10_000);
  void scan.listRunningProcesses();
  expect(scans).toHaveLength(3);
});

test('a game is recognised by its folder, also when its path holds the separator', async () => {
  const { machine, folder, root } = await testMachine();
  const game = await folder('D/Grüne Inseln');
  // The last separator divides path and time, so "Bin|64" stays whole. A time that isn't a number
  // becomes 0, and the last two lines are dropped for want of a path or a separator.
  const lines = [
    `${game}/Bin|64/Game.exe|700`,
    `${game}/Crash.exe|not a number`,
    `${game} 2/Other.exe|5`,
    '|9',
    'noise',
  ];
  machine.run = async () => lines.join('\r\n');
  const processes = await createProcessScan(machine).listRunningProcesses();
  expect(processes).toHaveLength(3);
  expect(isProcessRunningUnder(game, processes)).toBe(true);
  // The crash program's 0 means unknown and is left out, and "Grüne Inseln 2" is another folder,
  // so its 5 doesn't count.
  expect(gameStartUnder(game, processes)).toBe(700);
  expect(isProcessRunningUnder(join(root, 'E'), processes)).toBe(false);
  expect(isProcessRunningUnder(game, null)).toBeNull();
  const package_ = [
    { path: 'c:\\program files\\windowsapps\\x.exe', started: 3, realPath: `${game}/x.exe`.toLowerCase() },
  ];
  expect(gameStartUnder(game, package_)).toBe(3);
});

test('how a program was started is asked once for each start', async () => {
  const { scan, scans } = await slowScans();
  const path = 'd:\\games\\blackops3.exe';
  // Path and start form the key, so the starts 1, 1 and 2 need two questions.
  const lines = [1, 1, 2].map((started) => scan.commandLineOf({ path, started }));
  expect(scans).toHaveLength(2);
  scans[0]?.('"BlackOps3.exe" +set fs_game kelvori\r\n');
  scans[1]?.('\r\n');
  expect(await Promise.all(lines)).toEqual([...Array(2).fill('"BlackOps3.exe" +set fs_game kelvori'), '']);
});

test('a name that could say more than a name is not looked up', async () => {
  const scripts: string[] = [];
  const { machine } = await testMachine({
    async run(_, args) {
      scripts.push(Buffer.from(args.at(-1) ?? '', 'base64').toString('utf16le'));
      return '1\r\n';
    },
  });
  const { isWindowsProcessRunningByName } = createProcessScan(machine);
  // The quote doesn't fit the pattern of a program name, so null comes back before a script is
  // made.
  expect(await isWindowsProcessRunningByName("x'; Remove-Item C:\\ -Recurse; '.exe")).toBeNull();
  expect(scripts).toEqual([]);
  expect(await isWindowsProcessRunningByName('BlackOps3.EXE')).toBe(true);
  expect(scripts[0]).toContain("-Name 'BlackOps3'");
});
