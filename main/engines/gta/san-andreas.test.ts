import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { MadeFile } from '#node/testing/make-zip.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import type { GtaFolder } from './testing/gta-folder.ts';
import { gtaFolder, sha256 } from './testing/gta-folder.ts';

const BIN = 'Gameface/Binaries/Win64';
const SCRIPT = `${BIN}/CLEO/kelvori.js`;
const layout = {
  engine: 'gta',
  steamAppId: '1547000',
  baseGameName: 'San Andreas',
  binariesPath: BIN,
  launcherExe: 'Play.exe',
  epicAppName: '0123456789abcdef0123456789abcdef',
  port: 9880,
  antiCheat: null,
  ipcDirs: [],
};
const GAME = { [`${BIN}/SanAndreas.exe`]: 'exe' };
const PLUGINS = 'CLEO/CLEO_PLUGINS';
const [CLEO_URL, LOADER_URL] = ['https://x.example/cleo.zip', 'https://x.example/ual.zip'];

/** The game with its pins, and the archives that they name. */
async function open(theirs: Record<string, string> = {}, wrong: { loaderSha256?: string } = {}) {
  const cleo: MadeFile[] = [
    { name: 'cleo_redux64.asi', content: 'cleo' },
    { name: `${PLUGINS}/IniFiles64.cleo`, content: 'ini' },
    { name: `${PLUGINS}/Input64.cleo`, content: 'input' },
    { name: 'LICENSE.txt', content: 'agreement' },
  ];
  const archives = {
    cleo: await makeZip(cleo),
    loader: await makeZip([{ name: 'dinput8.dll', content: 'ual' }]),
  };
  const runtimes = {
    cleoRedux: {
      version: '1.3.3',
      url: CLEO_URL,
      sha256: sha256(archives.cleo).toUpperCase(),
      runtimeSha256: sha256('cleo'),
      iniFilesSha256: sha256('ini'),
      inputSha256: sha256('input'),
    },
    ultimateAsiLoader: {
      version: '8.2.0',
      url: LOADER_URL,
      sha256: sha256(archives.loader),
      loaderSha256: sha256('ual'),
      ...wrong,
    },
  };
  const engineConfig = {
    ...layout,
    profile: 'san-andreas-de',
    modPlugin: SCRIPT,
    modFiles: [SCRIPT],
    runtimes,
  };
  const facts = { id: 'sa', name: 'San Andreas', engineConfig };
  const found = await gtaFolder(facts, { ...GAME, ...theirs });
  found.serve(CLEO_URL, archives.cleo);
  found.serve(LOADER_URL, archives.loader);
  return found;
}

test('the pinned loaders come and go with the mod, around the streamer’s own files', async () => {
  const theirs = { [`${BIN}/version.dll`]: 'another loader' };
  const { details, inspect, ensureRuntime, install, uninstall, look } = await open(theirs);
  expect(await details()).toEqual(['Definitive Edition', 'CLEO runtime needs repair', 'no mod']);
  await ensureRuntime();
  await install(SCRIPT);
  expect(await details()).toEqual(['Definitive Edition', 'CLEO Redux', 'KVR mod']);
  expect(await inspect()).toMatchObject({ runtimeManagedByUs: true, runtimeReleaseId: '1.3.3+ual-8.2.0' });
  expect(await look()).toMatchObject({
    ...theirs,
    [`${BIN}/CLEO/CLEO_REDUX_LICENSE.txt`]: 'agreement',
    [`${BIN}/CLEO/ULTIMATE_ASI_LOADER_LICENSE.txt`]: `Ultimate ASI Loader 8.2.0, from ${LOADER_URL}\n`,
    [`${BIN}/CLEO/CLEO_TEXT/.kelvori-runtime`]:
      'Managed by Kelvori; keeps CLEO_TEXT available for CLEO Redux 1.3.3.\n',
  });
  expect((await uninstall())?.failed).toEqual([]);
  expect(await look()).toEqual({ ...GAME, ...theirs });
});

test('the loaders stay for scripts of the streamer’s own', async () => {
  const { folder, ensureRuntime, install, uninstall, look } = await open();
  await ensureRuntime();
  await install(SCRIPT);
  await writeFiles(folder, { [`${BIN}/CLEO/sa.d.ts`]: 'generated', [`${BIN}/CLEO/cars.js`]: 'theirs' });
  await uninstall();
  expect(await look()).toMatchObject({ [`${BIN}/cleo_redux64.asi`]: 'cleo', [`${BIN}/version.dll`]: 'ual' });
  await rm(join(folder, BIN, 'CLEO/cars.js'));
  await uninstall();
  expect(await look()).toEqual({ ...GAME, [`${BIN}/CLEO/sa.d.ts`]: 'generated' });
});

test('a repair writes damaged and missing files of ours anew', async () => {
  const { folder, inspect, ensureRuntime, look } = await open();
  await ensureRuntime();
  await writeFiles(folder, { [`${BIN}/cleo_redux64.asi`]: 'half of it' });
  await rm(join(folder, BIN, 'version.dll'));
  expect(await inspect()).toMatchObject({ runtimePresent: false, runtimeNeedsRepair: true });
  await ensureRuntime();
  expect(await inspect()).toMatchObject({ runtimePresent: true, runtimeNeedsRepair: false });
  expect(await look()).toMatchObject({ [`${BIN}/cleo_redux64.asi`]: 'cleo', [`${BIN}/version.dll`]: 'ual' });
});

test('a complete runtime of the streamer’s is left alone', async () => {
  const files = ['version.dll', 'cleo_redux64.asi', `${PLUGINS}/IniFiles64.cleo`, `${PLUGINS}/Input64.cleo`];
  const theirs = Object.fromEntries(files.map((name) => [`${BIN}/${name}`, 'theirs']));
  const { inspect, ensureRuntime, install, uninstall, look } = await open(theirs);
  expect(await inspect()).toMatchObject({ runtimePresent: true, runtimeManagedByUs: false });
  await ensureRuntime();
  await install(SCRIPT);
  await uninstall();
  expect(await look()).toEqual({ ...GAME, ...theirs });
});

test('a build that isn’t the pinned one never reaches the game', async () => {
  const { ensureRuntime, look } = await open({}, { loaderSha256: 'a'.repeat(64) });
  await expect(ensureRuntime()).rejects.toThrow(
    `Ultimate ASI Loader binary failed SHA-256 verification (expected ${'a'.repeat(64)}, got ${sha256('ual')}).`,
  );
  expect(await look()).toEqual(GAME);
});

const PROXY = `${BIN}/winmm.dll`;
const NATIVE = {
  id: 'native',
  name: 'San Andreas',
  engineConfig: {
    ...layout,
    profile: 'san-andreas-de-native',
    proxyDll: PROXY,
    modPlugin: `${BIN}/Kelvori.dll`,
    modFiles: [PROXY, `${BIN}/Kelvori.dll`],
  },
};

test('a mod with its own way into the game waits until another loader is moved aside', async () => {
  const theirs = { [PROXY]: 'another loader' };
  const { inspect, ensureRuntime, install, recover, uninstall, look } = await gtaFolder(NATIVE, {
    ...GAME,
    ...theirs,
  });
  await expect(ensureRuntime()).rejects.toThrow(
    'San Andreas has no separate mod runtime — install the mod directly.',
  );
  expect(await inspect()).toMatchObject({
    runtimePresent: true,
    conflicts: [{ code: 'gta-sa-foreign-proxy-dll', detailParams: { file: 'winmm.dll' } }],
  });
  const files = NATIVE.engineConfig.modFiles;
  await expect(install(...files)).rejects.toThrow(
    /^Gameface.*winmm\.dll already exists and was not installed/,
  );
  expect(await recover()).toMatchObject({ quarantined: [PROXY] });
  await expect(install(...files, 'more.txt')).rejects.toThrow(
    'The GTA mod archive contains an unexpected file: more.txt',
  );
  await install(...files);
  expect(await inspect()).toMatchObject({ installed: true, conflicts: [] });
  await uninstall();
  expect(await look()).toEqual(GAME);
});

const epicApp = { appName: layout.epicAppName.toUpperCase(), catalogNamespace: '', catalogItemId: '' };
type Launch = [string, Record<string, string>, Parameters<typeof gtaFolder>[2], string | RegExp];
test.each<Launch>([
  ['of Steam', {}, {}, 'steam://run/1547000'],
  [
    'of Epic Games',
    {},
    { findSteamGameInstallPath: async () => null, findEpicAppByInstallPath: async () => epicApp as never },
    `com.epicgames.launcher://apps/${epicApp.appName}?action=launch&silent=true`,
  ],
  [
    'with a launcher',
    { 'Play.exe': '' },
    { findSteamGameInstallPath: async () => null },
    /[\\/]game[\\/]Play\.exe$/,
  ],
  [
    'beside the one of Steam',
    {},
    { findSteamGameInstallPath: async () => '/steam/sa' },
    /^This folder isn't the Steam copy \(\/steam\/sa\) and has no Play\.exe, so/,
  ],
  [
    'without a launcher',
    {},
    { findSteamGameInstallPath: async () => null },
    /^Couldn't find Play\.exe in .*\. Start the game from its own launcher/,
  ],
])('starting the copy %s', async (_, files, find, expected) => {
  const { launch, opened }: GtaFolder = await gtaFolder(NATIVE, { ...GAME, ...files }, find);
  const outcome = await launch().then(
    () => opened[0],
    (error) => error.message,
  );
  if (typeof expected === 'string') expect(outcome).toBe(expected);
  else expect(outcome).toMatch(expected);
});
