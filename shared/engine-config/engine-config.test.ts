/*
 * Checks the engine configuration schemas and two of their readers against small sample records. A
 * table of cases takes a valid record for each schema, changes some members and compares the
 * messages that result. Two further tests cover the readers: which members they keep, which they
 * fill in, and when they give null. The samples are shared between the tests and are spread into
 * new objects instead of being changed.
 */
import { expect, test } from 'vitest';
import type { z } from 'zod';
import { blackOps3EngineConfigSchema } from './black-ops-3.ts';
import { godotEngineConfigSchema } from './godot.ts';
import { gtaEngineConfigSchema, parseGtaEngineConfig } from './gta.ts';
import { kvrInternalEngineConfigSchema, kvrRemoteEngineConfigSchema } from './hosted-games.ts';
import { insomniacEngineConfigSchema } from './insomniac.ts';
import { minecraftEngineConfigSchema } from './minecraft.ts';
import { gtaSanAndreasDeEngineConfigSchema, gtaSanAndreasDeNativeEngineConfigSchema } from './san-andreas.ts';
import { unityEngineConfigSchema } from './unity.ts';
import { parseUnrealEngineConfig, unrealEngineConfigSchema } from './unreal.ts';

/**
 * 64 hexadecimal digits, the length of a SHA-256 in text, in mixed case so that capitals have to
 * be accepted too.
 */
const hash = 'aB'.repeat(32);
const unity = {
  engine: 'unity',
  port: 6095,
  loader: { kind: 'tfp-native', modFolder: 'Mods/Kelvori', marker: 'ModInfo.xml' },
  antiCheat: null,
};
const godot = {
  engine: 'godot',
  port: 6140,
  exeName: 'Coral Drift.exe',
  modFolder: 'mods/kelvori',
  autoload: { name: 'Bridge', script: 'bridge.gd' },
  antiCheat: null,
};
const unreal = {
  engine: 'unreal',
  port: 6092,
  binariesPath: 'Game/Binaries/Win64',
  exeName: 'Game.exe',
  modFolder: 'Kelvori',
  ue4ss: { variant: 'stock' },
};
/**
 * Has neither a profile nor ipcDirs; the reader's test below relies on the latter being absent.
 */
const gtaV = {
  engine: 'gta',
  steamAppIds: { legacy: '1', enhanced: '2' },
  port: 9878,
  modPlugin: 'K.asi',
  antiCheat: null,
};
/**
 * The spellings differ in case on purpose of the check: 'X64/K.dll' stands in modFiles as
 * 'x64/k.dll', and 'x64/Version.dll' as 'x64/version.dll'. As this record must be valid, the
 * comparison has to ignore case.
 */
const sanAndreas = {
  engine: 'gta',
  profile: 'san-andreas-de-native',
  steamAppId: '15',
  baseGameName: 'San Andreas',
  binariesPath: 'x64',
  launcherExe: 'Play.exe',
  epicAppName: 'f'.repeat(32),
  port: 9880,
  modPlugin: 'X64/K.dll',
  modFiles: ['x64/k.dll', 'x64/version.dll'],
  proxyDll: 'x64/Version.dll',
  ipcDirs: [],
  antiCheat: null,
};
/**
 * Taking proxyDll out by destructuring leaves the remaining members in scripted. The profile comes
 * after the spread and so replaces the one from sanAndreas.
 */
const { proxyDll: _, ...scripted } = {
  ...sanAndreas,
  profile: 'san-andreas-de',
  runtimes: {
    cleoRedux: {
      version: '1.2',
      url: 'https://x.example/a.zip',
      sha256: hash,
      runtimeSha256: hash,
      iniFilesSha256: hash,
      inputSha256: hash,
    },
    ultimateAsiLoader: { version: '9.7', url: 'https://x.example/b', sha256: hash, loaderSha256: hash },
  },
};
const insomniac = {
  engine: 'insomniac',
  steamAppId: '181',
  port: 9890,
  exeName: 'City.exe',
  modFiles: ['winmm.dll'],
};
const blackOps3 = {
  engine: 'call_of_duty_zombies',
  profile: 'black-ops-3',
  exeName: 'BlackOps3.exe',
  processName: 'BlackOps3',
  modFolder: 'kelvori',
  install: { root: 'game', path: 'mods/kelvori' },
  transport: {
    kind: 'bo3-config-inbox',
    eventFile: 'mods/kelvori/kvr_event.cfg',
    logFile: 'console_mp.log',
    triggerKey: 'F8',
  },
};
const hosted = {
  engine: 'kvr-internal',
  entry: 'a/index.html',
  webhookPort: 7311,
  window: { width: 800, height: 600 },
};
/**
 * The engine is written after the spread, so it wins over the hosted one.
 */
const remote = { ...hosted, engine: 'kvr-remote', gameKey: 'hen-house' };
const minecraft = { engine: 'minecraft', hosting: 'local', serverVersion: '1.21.4' };

/**
 * The change replaces top-level members whole, so a case that alters install.path has to give
 * install.root as well.
 */
type Case = [name: string, schema: z.ZodType, valid: object, change: object, messages: RegExp[]];
test.each<Case>([
  ['unity', unityEngineConfigSchema, unity, { antiCheat: undefined }, [/expected/i]],
  ['unity, low port', unityEngineConfigSchema, unity, { port: 1023 }, [/small/i]],
  ['godot', godotEngineConfigSchema, godot, { modFolder: 'a/../b' }, [/'\.\.'/]],
  ['godot, other store', godotEngineConfigSchema, godot, { stores: {} }, [/unrecognized/i]],
  ['unreal', unrealEngineConfigSchema, unreal, { port: 0 }, [/small/i]],
  ['insomniac', insomniacEngineConfigSchema, insomniac, { modFiles: ['a.dll', 'A.dll'] }, [/duplicate/]],
  [
    'san andreas: all rules speak, though a member is wrong',
    gtaSanAndreasDeNativeEngineConfigSchema,
    sanAndreas,
    { steamAppId: 'x', modFiles: ['x64data/a.asi', 'b.dll'], ipcDirs: ['c'] },
    [/must be numeric/, /live under binariesPath/, /include modPlugin/, /include proxyDll/],
  ],
  [
    'san andreas with scripts',
    gtaSanAndreasDeEngineConfigSchema,
    scripted,
    { stores: {} },
    [/unrecognized/i],
  ],
  [
    'black ops 3',
    blackOps3EngineConfigSchema,
    blackOps3,
    { install: { root: 'game', path: 'mods/Kelvori' } },
    [/install\.path must be mods\/kelvori$/],
  ],
  ['hosted', kvrInternalEngineConfigSchema, hosted, { entry: '../x' }, [/no '\.\.'/]],
  ['remote', kvrRemoteEngineConfigSchema, remote, { gameKey: 'Hen' }, [/kebab-case/]],
  ['minecraft', minecraftEngineConfigSchema, minecraft, { antiCheat: null }, [/unrecognized/i]],
])('%s', (_, schema, valid, change, messages) => {
  // The unchanged record has to pass first; otherwise the messages below could come from the
  // sample and not from the change. Comparing the error shows the issues when this fails.
  expect(schema.safeParse(valid).error).toBeUndefined();
  // Should the changed record pass, the empty list fails against the expected messages, of which
  // each case has at least one.
  const issues = schema.safeParse({ ...valid, ...change }).error?.issues ?? [];
  // The whole list is compared, so an additional, absent or reordered message fails the case. The
  // San Andreas case thus demands four messages in their order, although steamAppId is wrong by
  // itself.
  expect(issues.map(({ message }) => message)).toEqual(
    messages.map((message) => expect.stringMatching(message)),
  );
});

test('each GTA profile keeps its own members', () => {
  // The unknown member is dropped and the absent ipcDirs becomes an empty list.
  expect(parseGtaEngineConfig({ ...gtaV, novelty: 1 })).toEqual({ ...gtaV, ipcDirs: [] });
  // A record that is already complete comes back with equal content, the mixed case of its paths
  // included.
  expect(parseGtaEngineConfig(sanAndreas)).toEqual(sanAndreas);
  // Goes through the combined schema, which has to choose the variant by the profile and keep its
  // runtimes.
  expect(gtaEngineConfigSchema.parse(scripted)).toEqual(scripted);
});

// Reading is more lenient here than the schema, which refuses port 0 in the table above.
test('an Unreal record that was never checked is still read', () => {
  const raw = { ...unreal, port: 0, launcherExe: 'a b.exe', ipcDirs: 'none', stores: 3 };
  // Port 0 is kept, the unusable launcherExe and stores are dropped, ipcDirs turns from text into
  // an empty list, and antiCheat is filled with null.
  expect(parseUnrealEngineConfig(raw)).toEqual({ ...unreal, port: 0, antiCheat: null, ipcDirs: [] });
  // Leniency ends at the ue4ss variant: with 'own' the reader gives null for the whole record
  // instead of dropping the member.
  expect(parseUnrealEngineConfig({ ...unreal, ue4ss: { variant: 'own' } })).toBeNull();
});
