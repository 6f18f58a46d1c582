/*
 * Tests the resolvers, the downloader, runtime extraction and the detection of Java and of game
 * folders, against served answers and temporary folders. The answers are keyed by a part of the
 * address, and a machine's clock is moved by hand, so waits of minutes take no real time.
 */
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import { testMachine } from '../testing/test-servers.ts';
import { digestOf, paperBuild, serve } from '../testing/test-sources.ts';
import { chooseDefaultLocation } from './default-location.ts';
import { downloadJavaRuntime } from './download-java.ts';
import { findUsableJava, parseJavaMajor } from './find-java.ts';
import { extractJavaRuntime } from './install-runtime.ts';
import { detectMinecraftInstalls } from './installs.ts';
import { runInstaller } from './legacy-java.ts';
import { resolvePaperBuild } from './paper.ts';
import { downloadToCache } from './verified-download.ts';

/**
 * The uppercase digest makes the downloads that succeed also show that case doesn't matter. The
 * size fits both good and evil, so evil can fail only by its digest, while goo fails by its size.
 */
const FILE = {
  url: 'https://files.example/a',
  name: 'a.jar',
  sha256: digestOf('good').toUpperCase(),
  size: 4,
};
/**
 * Gives a function, so that each try can get a fresh Response.
 */
const busy = (status: number, retryAfter: string) => () =>
  new Response('', { status, headers: { 'retry-after': retryAfter } });

// Two waits of 90 s reach the total limit of 180 s exactly, and a third would pass it. A request
// for 300 s is cut to 120 s, and a second such wait would make 240 s. A 500 ignores the header and
// follows the schedule until it runs out.
test.each([
  ['503 for 90 s', busy(503, '90'), [90_000, 90_000], 'returned HTTP 503'],
  ['429 for 300 s', busy(429, '300'), [120_000], 'returned HTTP 429'],
  ['500 for 1 s', busy(500, '1'), [5000, 15_000, 45_000], 'returned HTTP 500'],
  ['nothing', () => Promise.reject(new Error('refused')), [5000, 15_000, 45_000], 'failed: refused'],
  ['404', busy(404, '1'), [], 'returned HTTP 404'],
  ['too little', 'goo', [], 'was 3 bytes, expected 4'],
  ['other bytes', 'evil', [], `got ${digestOf('evil')}`],
])('a source that answers %s', async (_, answer, expectedWaits, message) => {
  const machine = await testMachine();
  serve({ '/a': answer });
  const waits: number[] = [];
  function onWait(waitMs: number): void {
    waits.push(waitMs);
    // The retry waits on this clock, so it comes only when the test moves the time.
    void machine.clock.advance(waitMs);
  }
  await expect(downloadToCache(machine, FILE, { onWait })).rejects.toThrow(message);
  expect(waits).toEqual(expectedWaits);
  // After a failure, no file with content may be left, neither in the cache nor beside it.
  expect(Object.values(await filesBelow(machine.home)).join('')).toBe('');
});

test('one file is downloaded once, and only under a name that stays in the cache', async () => {
  const machine = await testMachine();
  const asked = serve({ '/a': 'good' });
  // Both calls have the same destination: the second waits its turn, finds the verified file and
  // sends no request.
  await Promise.all([downloadToCache(machine, FILE), downloadToCache(machine, FILE)]);
  // These names are refused before any request, so the count below stays at one.
  for (const name of ['..', 'a/b', 'a b']) {
    await expect(downloadToCache(machine, { ...FILE, name })).rejects.toThrow('Unsafe cache file name');
  }
  expect(asked).toHaveLength(1);
});

test('takes the newest stable build that has a digest, and waits 30 s for the list', async () => {
  const machine = await testMachine();
  // Build 9 is the newest but in beta, and build 3 has no download, which leaves 2 ahead of 1.
  serve({
    builds: [
      paperBuild(1, '1.21'),
      paperBuild(9, '1.21', 'BETA'),
      { ...paperBuild(3, '1.21'), downloads: {} },
      paperBuild(2, '1.21'),
    ],
  });
  expect(await resolvePaperBuild(machine, '1.21')).toMatchObject({ build: 2 });

  // This answer never arrives; it only fails once the request's own signal aborts.
  serve({
    builds: ({ signal }: RequestInit) =>
      new Promise((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason))),
  });
  // The expectation is attached before the clock moves, so the rejection has a handler when it
  // comes. Awaiting it here would never end, as time moves only on the next line.
  const failed = expect(resolvePaperBuild(machine, '1.21')).rejects.toMatchObject({ code: 'RESOLVE_FAILED' });
  await machine.clock.advance(30_000);
  await failed;
});

/**
 * There is no release_name, so the resolver falls back to the file name, jre.zip.
 */
const ADOPTIUM = [
  {
    binary: {
      package: { link: 'https://files.example/jre', name: 'jre.zip', size: 3, checksum: digestOf('jre') },
    },
  },
];
/**
 * The first key answers the checksum list and the second the archive. The line ends with a
 * carriage return, which the pattern has to tolerate.
 */
const MICROSOFT = {
  'sha256sum.txt': `${digestOf('jdk')} *microsoft-jdk-21.0.5-windows-aarch64.zip\r\n`,
  'jdk-21.0.5': 'jdk',
};

// The first case answers only the x64 query, so the fallback for Windows on ARM is needed. In the
// second, bytes with a wrong digest lead on to Microsoft. In the third, Microsoft has nothing, and
// the mismatch is reported instead of the later NOT_FOUND.
test.each([
  [{ 'architecture=x64': ADOPTIUM, '/jre': 'jre', ...MICROSOFT }, { asset: { vendor: 'temurin' } }],
  [{ hotspot: ADOPTIUM, '/jre': 'bad', ...MICROSOFT }, { asset: { releaseName: 'microsoft-jdk-21.0.5' } }],
  [{ hotspot: ADOPTIUM, '/jre': 'bad' }, { code: 'CHECKSUM_MISMATCH' }],
  [{ hotspot: ADOPTIUM }, { code: 'DOWNLOAD_BUSY' }],
  [{}, { code: 'NOT_FOUND' }],
])('Java for Windows on ARM, case %#', async (answers, outcome) => {
  serve(answers);
  const machine = await testMachine({ platform: 'win32', arch: 'arm64' });
  // The catch turns an error into a value, so one matcher checks both assets and error codes.
  expect(await downloadJavaRuntime(machine, 21).catch((error) => error)).toMatchObject(outcome);
});

test('an earlier runtime is replaced only by an archive that holds Java', async () => {
  const machine = await testMachine({ platform: 'darwin' });
  const [archive, runtimes] = [join(machine.home, 'jre.zip'), join(machine.home, 'runtimes')];
  await writeFiles(runtimes, { 'java-21/bin/java': 'old' });
  const extract = async (name: string) => {
    await writeFile(archive, await makeZip([{ name, content: 'new' }, { name: '.DS_Store' }]));
    return extractJavaRuntime(machine, archive, join(runtimes, 'java-21'));
  };
  // The archive without Java must fail before the old runtime is touched.
  await expect(extract('jre/readme')).rejects.toThrow('No java found');
  expect(await filesBelow(runtimes)).toEqual({ 'java-21/bin/java': 'old' });
  // The old bin/java is gone afterwards, so the folder is replaced and not merged, and the
  // archive's top folder jre is dropped.
  await extract('jre/Contents/Home/bin/java');
  expect(await filesBelow(runtimes)).toEqual({ 'java-21/Contents/Home/bin/java': 'new' });
});

test('takes the lowest runtime that suffices', async () => {
  const machine = await testMachine();
  // For a minimum of 18, 17 is too old and 25 is higher than needed. The folder java-21-old must
  // not be taken for java-21.
  const folders = ['java-17', 'java-21-old', 'java-21', 'java-25'];
  const files = Object.fromEntries(folders.map((name) => [`minecraft/runtimes/${name}/bin/java`, '']));
  await writeFiles(machine.folders.userData, files);
  // The dot stands for either path separator, and it rules out java-21-old.
  expect((await findUsableJava(machine, 18, 'runtime'))?.path).toMatch(/java-21.bin/);
  // The old numbering puts the major version second, so 1.8.0_392 counts as 8.
  expect(['1.8.0_392', '17-ea', '21'].map((version) => parseJavaMajor(`version "${version}"`))).toEqual([
    8, 17, 21,
  ]);
});

test('a quote in the path of an installer stays part of the path', async () => {
  const sent = async (platform: NodeJS.Platform, installer: string) => {
    const execPromise = vi.fn(async (_: string, __: readonly string[]) => ({ stdout: '', stderr: '' }));
    await runInstaller(await testMachine({ platform, execPromise }), installer);
    return execPromise.mock.calls[0]?.[1].at(-1) ?? '';
  };
  // The last argument is Base64 of UTF-16 text and must be decoded first. The apostrophe has to be
  // doubled, or it would end the single-quoted text around it.
  const windows = Buffer.from(await sent('win32', "C:\\O'Neil\\a.msi"), 'base64').toString('utf16le');
  expect(windows).toContain(`'/i "C:\\O''Neil\\a.msi" /passive`);
  // Here the apostrophe stays as it is and the double quotes get backslashes, because the path
  // stands in a double-quoted AppleScript text.
  expect(await sent('darwin', '/O\'Neil "x"/a.pkg')).toContain(
    String.raw`quoted form of "/O'Neil \"x\"/a.pkg"`,
  );
});

test("finds the launchers' game folders on Windows", async () => {
  const machine = await testMachine({ platform: 'win32' });
  // The version file names both NeoForged and forge, and the former must win. The disabled mod
  // isn't counted, groups.json isn't an instance, and the broken profile is skipped without hiding
  // the good one.
  await writeFiles(join(machine.home, 'AppData', 'Roaming'), {
    '.minecraft/versions/a/a.json': 'net.NeoForged forge',
    '.minecraft/mods/one.jar': '',
    '.minecraft/mods/two.jar.disabled': '',
    'PrismLauncher/instances/one/.minecraft/saves/w/level.dat': '',
    'PrismLauncher/instances/groups.json': '',
    'com.modrinth.theseus/profiles/good/profile.json':
      '{"metadata":{"game_version":"1.21","loader":"Fabric"}}',
    'com.modrinth.theseus/profiles/broken/profile.json': '{',
  });
  expect(await detectMinecraftInstalls(machine)).toMatchObject([
    { launcher: 'vanilla', versions: ['a'], modLoader: 'neoforge', modsCount: 1 },
    { launcher: 'prism', modLoader: null, hasWorlds: true },
    { launcher: 'modrinth', versions: ['1.21'], modLoader: 'fabric' },
  ]);
});

// Another drive is offered at 9 GB free but no longer at 10 GB, and a drive with only 5 GB isn't
// offered.
test.each([
  [9, 50, join('D:', 'KVR Minecraft Servers', 'Sky fall')],
  [9, 5, null],
  [10, 50, null],
])('with %i GB in Documents and %i on another drive, offers %s', async (freeGb, otherGb, offered) => {
  // The drive letter is lowercase here and uppercase in the list; the two must match, or C with
  // its 99 GB would count as another drive.
  const machine = await testMachine({ folders: { userData: '', temp: '', documents: 'c:\\Documents' } });
  const drives = [
    { letter: 'C', root: 'C:', freeGb: 99 },
    { letter: 'D', root: 'D:', freeGb: otherGb },
  ];
  expect(chooseDefaultLocation(machine, ' Sky:  fall? ', freeGb, drives).alternativeDrivePath).toBe(offered);
});
