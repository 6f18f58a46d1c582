/*
 * Checks that the engine handlers take a plausible install folder for each detectable game and
 * object to one without the game's program. A table pairs seed slugs with file lists. Each row is
 * written to a temporary folder, which the handler of the seed's engine then judges. The last test
 * compares the table with the seeds, so a newly detectable game without a row fails here.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { GAME_SEEDS } from '#local-service/seed/games/index.ts';
import { getEngineHandler } from '#main/engines/handlers.ts';
import { writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';

const unity = (program: string) => [
  `${program}.exe`,
  'UnityCrashHandler64.exe',
  'UnityPlayer.dll',
  `${program}_Data/globalgamemanagers`,
];
const SAN_ANDREAS = ['PlayGTASanAndreas.exe', 'Gameface/Binaries/Win64/SanAndreas.exe'];
const STREETS = ['PlayGTAV.exe', 'common.rpf', 'x64a.rpf'];

/** What the folder of each game holds, where the stores put it. */
const LAYOUTS: [game: string, files: string[]][] = [
  ['skyward-isles', unity('Skyward Isles')],
  ['moss-and-mire', unity('MossAndMire')],
  ['shelves-and-sorcery', unity('ShelvesAndSorcery')],
  ['infinite-pizza', unity('InfinitePizza')],
  ['night-freight', unity('NightFreight')],
  ['fjord-patrol', unity('fjord')],
  ['ember-station', unity('Ember Station')],
  ['paper-pilots', unity('PaperPilots')],
  ['salt-and-signal', unity('SaltSignal')],
  ['moon-courier', unity('MoonCourier')],
  ['rust-harbor', ['RustHarbor.exe', 'RustHarbor/Binaries/Win64/RustHarbor-Win64-Shipping.exe']],
  [
    'rust-harbor',
    [
      'gamelaunchhelper.exe',
      'RustHarbor/Binaries/WinGDK/RustHarbor-WinGDK-Shipping.exe',
      'MicrosoftGame.config',
    ],
  ],
  ['polar-run', ['PolarRun.exe', 'PolarRun/Binaries/Win64/PolarRun-Win64-Shipping.exe']],
  ['coral-drift', ['Coral Drift.exe', 'Coral Drift.pck']],
  ['web-over-the-city', ['WebOverTheCity.exe', 'toc']],
  ['call-of-duty-black-ops-3-zombies', ['BlackOps3.exe', 'zone/core_common.ff']],
  ['gta-v-legacy', ['GTA5.exe', ...STREETS]],
  ['gta-v-enhanced', ['GTA5_Enhanced.exe', ...STREETS]],
  ['gta-san-andreas-definitive', SAN_ANDREAS],
  ['gta-san-andreas-native', SAN_ANDREAS],
];

/**
 * Null means the folder was taken, a string is the objection, and undefined means there was no
 * handler or no check to ask. Since undefined isn't null, an engine that can't judge folders fails
 * the test instead of passing quietly.
 */
async function objectionTo(slug: string, files: string[]): Promise<string | null | undefined> {
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-folder-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  // The files are empty, so names and places have to be enough for the handler.
  await writeFiles(folder, Object.fromEntries(files.map((name) => [name, ''])));
  const seed = GAME_SEEDS.find((game) => game.slug === slug);
  const { engineConfig } = seed ?? {};
  // A seed may build its config from an address, while the handler reads a finished object, so
  // such a function is called first.
  const game = {
    ...seed,
    engineConfig: typeof engineConfig === 'function' ? engineConfig('https://service.example') : engineConfig,
  } as unknown as CatalogGame;
  return getEngineHandler(game.engine)?.validateInstallPath?.(folder, game);
}

test.each(LAYOUTS)(
  'the folder of %s is taken with %j, and one without its program isn’t',
  async (slug, files) => {
    expect(await objectionTo(slug, files)).toBeNull();
    // A mod loader alone doesn't make a game folder, and the objection has to name an .exe.
    expect(await objectionTo(slug, ['dear.txt', 'BepInEx/core/BepInEx.dll'])).toMatch(/\.exe/);
  },
);

test('no game is missing above', () => {
  const modded = GAME_SEEDS.filter(({ engine }) => engineCapabilities(engine)?.detect);
  // The set is needed because one slug may have several rows, as rust-harbor has for two stores.
  expect([...new Set(LAYOUTS.map(([slug]) => slug))].sort()).toEqual(modded.map(({ slug }) => slug).sort());
});
