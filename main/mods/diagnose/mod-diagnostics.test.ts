/*
 * Runs the whole collection on a test machine, with real files in a game folder and made-up
 * answers from the Windows programs. The helper writes the files, enters them in the ledger and
 * returns a collect function that works under the same engine host. The tests then vary the bridge
 * to the mod, the log and the number of games, and look at the finished report.
 */
import { rm } from 'node:fs/promises';
import { homedir } from 'node:os';
import { basename, join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { RendererFlagSnapshot } from '#shared/account/feature-flags.ts';
import type { DiagnosticsRequest } from '#shared/games/mod-diagnostics.ts';
import { fail } from '#shared/result.ts';
import type { EngineHost } from '../engine-host.ts';
import { runWithEngineHost } from '../engine-host.ts';
import { hashSourceUrl } from '../ledger/file-hash.ts';
import { buildFootprintFilesAsync } from '../ledger/footprint-files.ts';
import { completeInstall, setInstall } from '../ledger/ledgers.ts';
import { testMachine } from '../testing/machine.ts';
import type { ModTransport } from '../transport/command-transport.ts';
import { createModTransport } from '../transport/command-transport.ts';
import { createModDiagnostics } from './mod-diagnostics.ts';
import { lookAtWindows } from './windows.ts';

const MOD_URL = 'https://mods.example/inseln.zip';
const REQUEST: DiagnosticsRequest = {
  gameId: 'game-inseln',
  name: 'Inseln',
  slug: 'inseln',
  engine: 'unity',
  port: null,
  modSlug: 'inseln',
  modFileUrl: MOD_URL,
};
type LogLine = { level: string; message: string; timestamp: string; meta?: Record<string, unknown> };
/**
 * A bridge that can't be reached is one of the conditions for looking at the loader at all.
 */
const closed: Pick<ModTransport, 'checkModHealth' | 'getModStatus'> = {
  checkModHealth: async () => fail('MOD_UNREACHABLE', 'closed'),
  getModStatus: async () => fail('MOD_UNREACHABLE', 'closed'),
};

/** A PC with one installed Unity mod, whose game runs. */
async function installedGame(files: string[]) {
  const pc = await testMachine();
  const game = await pc.folder('games/inseln');
  const userData = await pc.folder('user-data');
  const host = { appDataDir: () => userData, log: () => {} } as unknown as EngineHost;
  for (const rel of files) await pc.file(`games/inseln/${rel}`);
  // The ledger is written under the same host under which collect later reads it.
  await runWithEngineHost(host, async () => {
    completeInstall(game, REQUEST.gameId, await buildFootprintFilesAsync(game, files));
    // The hash comes from the URL that the request also carries, so the source matches the
    // catalog.
    setInstall(REQUEST.gameId, { path: game, sourceHash: hashSourceUrl(MOD_URL) });
  });
  pc.machine.run = async (program, args) => {
    if (program === 'reg.exe') return ' VerifiedAndReputablePolicyState    REG_DWORD    0x1';
    // The script is the last argument, in Base64 over UTF-16LE, so it has to be decoded before the
    // answers can be told apart.
    const script = Buffer.from(args.at(-1) ?? '', 'base64').toString('utf16le');
    // One program in the game's folder, started at 1000 ms; this makes the game count as running
    // and gives the search for blocked files its start.
    if (script.includes('Get-Process')) return `${game}/Inseln.exe|1000`;
    // Each other script gets an event that names the loader by a device path with backslashes,
    // which the report has to bring back to "winhttp.dll".
    return `<Event><Data Name="File Name">\\Device\\X${game.replaceAll('/', '\\')}\\winhttp.dll</Data></Event>`;
  };
  const collect = (mods = closed, entries: LogLine[] = [], games = 1) =>
    runWithEngineHost(host, () =>
      createModDiagnostics({
        version: '1.0.0',
        mods,
        getRecentLogs: () => ({ runId: 'run', entries }),
        flags: {
          getFeatureFlagsRevision: () => null,
          getRendererFlagSnapshot: () => ({ flags: {}, revision: '' }) as RendererFlagSnapshot,
        },
        windows: lookAtWindows(pc.machine),
      })(Array.from({ length: games }, () => REQUEST)),
    );
  return { ...pc, game, collect };
}

test('a loader that Windows keeps out is found out', async () => {
  // No loader log is written, so the loader counts as not having run. As winhttp.dll is there and
  // no config switches it off, the verdict is "blocked" and not "loader-disabled".
  const { collect } = await installedGame(['winhttp.dll', 'BepInEx/plugins/Kelvori/Bridge.dll']);
  const { games, system } = await collect();
  expect(system.smartAppControl).toBe('on');
  expect(games[0]).toMatchObject({
    gameRunning: true,
    install: { installed: true, distributor: 'manual', sourceMatchesCatalog: true },
    injection: { loaderPresent: true, verdict: 'blocked' },
    smartAppControl: { blockedFiles: ['winhttp.dll'] },
    diagnosis: { code: 'smart-app-control', severity: 'fault' },
  });
});

test('a game that stands still behind its mod does not hold the report up', async () => {
  const { collect, clock } = await installedGame([]);
  let waiting = false;
  const mods = createModTransport({
    inbox: { dispatch: vi.fn(), health: vi.fn() },
    clock,
    host: {
      log: () => {},
      // Only the health request is answered; any other stays open until its signal aborts it.
      fetch: (url, init) =>
        url.endsWith('/health')
          ? Promise.resolve(Response.json({ gameSlug: 'inseln', modVersion: '2' }))
          : new Promise((_, reject) => {
              waiting = true;
              init?.signal?.addEventListener('abort', reject);
            }),
    },
  });
  const report = collect(mods);
  // The clock may move only once the open request is out, or there would be nothing yet to give
  // up.
  await vi.waitFor(() => expect(waiting).toBe(true));
  await clock.advance(2000);
  const { games } = await report;
  expect(games[0]).toMatchObject({
    modBridge: { reachable: true, modVersion: '2' },
    diagnosis: { code: 'healthy' },
  });
});

test('a long report keeps to its size and says nothing personal', async () => {
  // Each name has over 200 characters, so that a few lists of them fill a report.
  const files = Array.from({ length: 120 }, (_, n) => `mods/${'part '.repeat(40)}${n}.dll`);
  const { collect, game } = await installedGame(files);
  // All 120 files are now missing: 50 stay in the list and the last line counts the other 70.
  await rm(join(game, 'mods'), { recursive: true });
  // The collector redacts with the real home folder, so the message must hold the name of whoever
  // runs the test.
  const name = basename(homedir());
  // The 40 letters are long enough to pass for a token, and the tail of 1000 characters goes past
  // the limit for one message.
  const message = `${name} wrote to mira@mail.example with ${'k'.repeat(40)} ${'and so on '.repeat(100)}`;
  const log = Array.from({ length: 40 }, () => ({ level: 'info', message, timestamp: '' }));

  const report = await collect(closed, log);
  expect(report.logs.recent[0]?.message).toMatch(/^<user> wrote to <email> with <redacted> and so on/);
  expect(report.games[0]?.install.footprint.missingFiles.at(-1)).toBe('…and 70 more');
  expect(report.games[0]?.diagnosis.code).toBe('files-damaged');

  // Eight games with 50 names of some 210 characters would take about 84000 bytes, more than the
  // 61440 allowed. So the log is emptied and each list shrinks to 5 names, which leaves 115 to
  // count.
  const long = await collect(closed, log, 8);
  expect(Buffer.byteLength(JSON.stringify(long))).toBeLessThan(60 * 1024);
  expect(long.logs).toEqual({ sessionId: 'run', recent: [] });
  expect(long.games[0]?.install.footprint.missingFiles.at(-1)).toBe('…and 115 more');
});

test('what failed in the game stands in the log of a busy stream', async () => {
  const { collect } = await installedGame([]);
  const line = (level: string, meta: Record<string, unknown>) => {
    const entry: LogLine = { level, message: 'domain-event', timestamp: '', meta };
    return entry;
  };
  // The 50 gifts come last and outnumber the 40 lines that a report keeps; if the log were cut
  // before they are filtered out, the three lines before them would be lost.
  const { logs } = await collect(closed, [
    { level: 'warn', message: 'the relay is slow', timestamp: '' },
    line('error', { kind: 'mod.error', code: 'UNKNOWN_COMMAND', message: 'No such command' }),
    line('warn', { kind: 'mapping.unresolved', reason: 'no-match' }),
    ...Array.from({ length: 50 }, () => line('info', { kind: 'gift.received', units: 1 })),
  ]);
  expect(logs.recent.map(({ message }) => message)).toEqual([
    'the relay is slow',
    'mod.error: UNKNOWN_COMMAND',
    'mapping.unresolved: no-match',
  ]);
});
