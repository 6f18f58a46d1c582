/*
 * Checks the health answer for a game whose process list, command line and clock are faked, while
 * its log is a real file with a chosen modification time. The helper reduces each answer to the
 * mod version or the failure message. Tests move the start of the process, the age of the run and
 * the log independently, because the state is derived from how these relate.
 */
import { stat, utimes, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import { blackOps3Host, GAME_ID } from '../testing/black-ops-3-host.ts';
import { createHealthCheck } from './health.ts';
import { READY_MARKER } from './ready-log.ts';

const START = Date.UTC(2026, 2, 2, 18);

async function startedGame() {
  const { game } = await blackOps3Host();
  const log = join(game, 'console_mp.log');
  let started = START;
  const processes = () => [
    { path: join(game, 'blackops3.EXE').replaceAll('/', '\\').toLowerCase(), started },
  ];
  // Below the 90-second loading limit, so the command line doesn't matter until a test waits
  // longer. The age is counted from the current start, also after a restart.
  let secondsAgo = 60;
  let commandLine = '';
  const check = createHealthCheck({
    processes: {
      // A start of 0 stands for no process at all: the scan then returns null, which counts as
      // closed.
      listRunningProcesses: async () => (started ? processes() : null),
      commandLineOf: async () => commandLine,
    },
    clock: { now: () => started + secondsAgo * 1000 },
    isWaiting: () => false,
  });
  return {
    game,
    async health() {
      const answer = await check(GAME_ID);
      return answer.ok ? answer.data.modVersion : answer.message;
    },
    /** The game writes its log so many seconds after the start of its first run. */
    async write(text: string, second: number) {
      await writeFile(log, text);
      // The dates are set by hand, in seconds where START has milliseconds, since the real time of
      // writing would have no relation to the faked start.
      await utimes(log, START / 1000 + second, START / 1000 + second);
      return stat(log);
    },
    wait(seconds: number) {
      secondsAgo += seconds;
    },
    start(second: number | null, line = '') {
      started = second === null ? 0 : START + second * 1000;
      commandLine = line;
    },
  };
}
const NOT_READY = 'BO3 is running, but the Kelvori Zombies mod has not reported ready for this session.';

test('the mod is ready once the log of the present run says so', async () => {
  const { game, health, write, start } = await startedGame();
  expect(await health()).toBe('BO3 is running, but the Zombies mod log is not ready.');
  // The marker is there, but the log is a minute older than the process, so it belongs to an
  // earlier run.
  await write(`old run ${READY_MARKER}`, -60);
  expect(await health()).toBe(NOT_READY);

  // Across the border of what is read at once.
  const early = 'x'.repeat(64 * 1024 - 5);
  // This text has 65,531 characters, so the marker appended next starts five characters before the
  // 64 KiB border and is split by it.
  await write(early, 5);
  expect(await health()).toBe(NOT_READY);
  await write(early + READY_MARKER, 6);
  // Ready already: "unknown" is the version while no version file exists.
  expect(await health()).toBe('unknown');
  await writeFiles(game, { 'mods/kelvori/kelvori-version.txt': ' 2.1\n' });
  expect(await health()).toBe('2.1');

  // A second run with a fresh log must not inherit the ready state of the first.
  start(100);
  await write('new run', 101);
  expect(await health()).toBe(NOT_READY);
  start(null);
  expect(await health()).toBe('Call of Duty: Black Ops III is not running.');
});

test('a game that runs as administrator is told from a closed one', async () => {
  await blackOps3Host();
  // Bare names instead of full paths are how the scan shows programs here; a bare name equal to
  // the game's executable means that it runs as administrator.
  const programs = ['svchost.exe', 'blackops3.exe'];
  const check = createHealthCheck({
    processes: {
      listRunningProcesses: async () => programs.map((path) => ({ path, started: 0 })),
      commandLineOf: async () => '',
    },
    clock: { now: () => START },
    isWaiting: () => false,
  });
  expect(await check(GAME_ID)).toMatchObject({ code: 'GAME_AS_ADMINISTRATOR' });
  programs.pop();
  expect(await check(GAME_ID)).toMatchObject({ code: 'MOD_UNREACHABLE' });
});

const WITHOUT_MOD = 'BO3 was started without the Kelvori Zombies mod.';
const GAME = '"D:\\Steam\\Call of Duty Black Ops III\\BlackOps3.exe"';
// The last fs_game counts, compared as a whole name without regard to case. An empty command line
// is no evidence, whereas one without fs_game shows that no mod was loaded.
test.each([
  [`${GAME} +set fs_game kelvori`, NOT_READY],
  [`${GAME} +set fs_game zm_castle +SET fs_game "Kelvori"`, NOT_READY],
  ['', NOT_READY],
  [GAME, WITHOUT_MOD],
  [`${GAME} +set fs_game kelvori2`, WITHOUT_MOD],
  [`${GAME} +set fs_game kelvori +set fs_game zm_castle`, WITHOUT_MOD],
])('a game that is silent after its time to load, started with %s', async (commandLine, answer) => {
  const { health, write, wait, start } = await startedGame();
  start(0, commandLine);
  await write('loading', 5);
  // The run is now exactly 90 seconds old, which is not yet over the limit; one second more makes
  // it overdue.
  wait(30);
  expect(await health()).toBe(NOT_READY);
  wait(1);
  expect(await health()).toBe(answer);
  // The log is consulted before the command line, so a late marker outweighs whatever the game was
  // started with.
  await write(READY_MARKER, 91);
  expect(await health()).toBe('unknown');
});

test('an application that is started late in a long evening finds the mod ready', async () => {
  const { health, write } = await startedGame();
  // About 3.6 million characters follow the marker, so looking at just the end of the log would
  // miss it.
  await write(`${READY_MARKER}\n${'Somebody was hit.\n'.repeat(200_000)}`, 3600);
  expect(await health()).toBe('unknown');
});
