/*
 * Makes the files of a game's mod and packs them into a zip. The game's engine selects a builder
 * from BY_ENGINE, which turns engineConfig and a version into names and contents; modArchive zips
 * the resulting list. Nothing is written to disk here: names are paths relative to wherever the
 * archive is unpacked.
 */
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ArchiveFile } from './outside/archives.ts';
import { zip } from './outside/archives.ts';
import { binary } from './outside/release-files.ts';
import { webGame } from './web-game/bundle.ts';

type Config = Record<string, unknown>;
type Contents = (config: Config, version: string, game: CatalogGame) => ArchiveFile[];

/**
 * Config values are unknown, so anything but a string becomes an empty string instead of reaching
 * a path as "undefined".
 */
const text = (value: unknown): string => (typeof value === 'string' ? value : '');
/**
 * An element that isn't a string keeps its place as an empty string; a value that isn't an array
 * gives an empty list.
 */
const list = (value: unknown): string[] => (Array.isArray(value) ? value.map(text) : []);
const compiled = (names: readonly string[], version: string): ArchiveFile[] =>
  names.map((name) => ({ name, content: binary(name, version) }));

const unity: Contents = (config, version) => {
  const loader = config.loader as { modFolder: string; marker: string } | undefined;
  // A configured loader means that only its marker and the mod go into its folder; otherwise the
  // archive brings BepInEx along. With modFolder "Mods" the mod becomes Mods/Kelvori.dll.
  if (loader)
    return compiled(
      [loader.marker, 'Kelvori.dll'].map((name) => `${loader.modFolder}/${name}`),
      version,
    );
  return [
    ...compiled(
      [
        'winhttp.dll',
        'BepInEx/core/BepInEx.dll',
        'BepInEx/plugins/Kelvori/Kelvori.dll',
        'BepInEx/plugins/Kelvori/EmbeddedServer.dll',
      ],
      version,
    ),
    { name: 'doorstop_config.ini', content: '[General]\nenabled = true\n' },
  ];
};

const unreal: Contents = (config, version) => {
  // Scripts, version file and overlays all hang below this folder. Each key of stores adds one
  // signature file, and without stores there are none.
  const folder = `${text(config.binariesPath)}/ue4ss/Mods/${text(config.modFolder)}`;
  const signature = `-- ${version}\nfunction Register() return "48 8B C4" end\n`;
  return [
    { name: `${folder}/scripts/main.lua`, content: 'print("Kelvori")\n' },
    { name: `${folder}/kelvori-version.txt`, content: `${version}\n` },
    ...Object.keys((config.stores ?? {}) as Config).map((store) => ({
      name: `${folder}/store-overlays/${store}/UE4SS_Signatures/GUObjectArray.lua`,
      content: signature,
    })),
  ];
};

const godot: Contents = (config) => {
  // autoload has to be present: destructuring undefined would throw.
  const { script } = config.autoload as { script: string };
  return [{ name: `${text(config.modFolder)}/${script}`, content: 'extends Node\n' }];
};

/**
 * A modFiles list replaces the plugin and its settings altogether, so the port is written only
 * when that list is absent.
 */
const gta: Contents = (config, version) =>
  config.modFiles
    ? compiled(list(config.modFiles), version)
    : [
        ...compiled([text(config.modPlugin)], version),
        { name: 'kelvori/settings.ini', content: `[bridge]\nport=${config.port}\n` },
      ];

/**
 * The generated part sets kvr_batch_0 to kvr_batch_15, after the count and before the commit line.
 */
const LAUNCH_LINES = [
  'modvar kvr_safe_test_mode "0"',
  'modvar kvr_offline_ai_limit "24"',
  'modvar kvr_event ""',
  'modvar kvr_batch_id "0"',
  'modvar kvr_batch_count "0"',
  ...Array.from({ length: 16 }, (_, index) => `modvar kvr_batch_${index} ""`),
  'modvar kvr_batch_commit ""',
];

const blackOps3: Contents = (config, version) => {
  const { path } = config.install as { path: string };
  const files: ArchiveFile[] = [
    ...compiled(['zone/core_mod.ff', 'zone/zm_mod.ff', 'zone/en_core_mod.ff', 'zone/en_zm_mod.ff'], version),
    { name: 'zm_mod.cfg', content: 'bind F8 "exec kvr_event.cfg"\nexec kvr_launch.cfg\n' },
    { name: 'kvr_event.cfg', content: '// nothing waits\n' },
    { name: 'kvr_launch.cfg', content: `${LAUNCH_LINES.join('\n')}\n` },
    { name: 'kelvori-version.txt', content: `${version}\n` },
  ];
  // Names above are relative to the mod's folder; the install path is put before all of them here,
  // so a new file needs no prefix of its own.
  return files.map((file) => ({ ...file, name: `${path}/${file.name}` }));
};

/** It runs on the Minecraft version that the catalogue names, and on later ones. */
const serverPlugin = (version: string, { serverVersion }: Config): ArchiveFile[] => [
  {
    name: 'plugin.yml',
    content: `name: Kelvori\nversion: ${version}\nmain: app.kelvori.Plugin\napi-version: ${serverVersion}\n`,
  },
];

/**
 * Only a map of exactly true adds the world files. With mapVersion 4 the manifest says 4 and
 * level.dat "practice world 4"; without one the manifest falls back to 3 and level.dat carries no
 * number. The plugin is a zip within the zip.
 */
const minecraft: Contents = (config, version) => [
  {
    name: 'kvr-pack.json',
    content: JSON.stringify({
      format: 1,
      ...(config.map === true && { mapVersion: config.mapVersion ?? 3, levelName: 'island' }),
      properties: { gamemode: 'survival', difficulty: 'normal', 'view-distance': 8 },
    }),
  },
  { name: 'plugins/Kelvori.jar', content: zip(serverPlugin(version, config)) },
  ...(config.map === true
    ? [
        {
          name: 'kvr-map/level.dat',
          content: `practice world${config.mapVersion ? ` ${config.mapVersion}` : ''}`,
        },
        { name: 'kvr-map/region/r.0.0.mca', content: '' },
      ]
    : []),
];

/**
 * The keys are the engine names of the catalogue; an engine without an entry has no mod files.
 */
const BY_ENGINE: Readonly<Record<string, Contents>> = {
  unity,
  unreal,
  godot,
  gta,
  insomniac: (config, version) => compiled(list(config.modFiles), version),
  call_of_duty_zombies: blackOps3,
  minecraft,
  'kvr-internal': (_, __, game) => webGame(game.name),
};

/** The files of a game's mod, as its installer expects them; null while none is released. */
export function modFiles(game: CatalogGame, mapVersion?: number): ArchiveFile[] | null {
  const { engine, engineConfig, modFileUrl, modVersion = '1.0.0' } = game;
  // The own-key check keeps an engine called "constructor" or "toString" from finding a member of
  // Object.prototype.
  const contents = engine && Object.hasOwn(BY_ENGINE, engine) ? BY_ENGINE[engine] : undefined;
  if (!contents || !modFileUrl) return null;
  // A .jar is the plugin itself, so its contents lie at the top instead of inside a pack. For the
  // others the mapVersion argument replaces the one in engineConfig, even when it is undefined.
  return modFileUrl.endsWith('.jar')
    ? serverPlugin(modVersion, { ...engineConfig })
    : contents({ ...engineConfig, mapVersion }, modVersion, game);
}

export function modArchive(game: CatalogGame, mapVersion?: number): Buffer | null {
  const files = modFiles(game, mapVersion);
  // A null list passes through as null, so no empty zip is made for a game without a mod.
  return files && zip(files);
}

/** Archives that an installer must refuse. */
export const BROKEN_ARCHIVES: Readonly<Record<string, readonly ArchiveFile[]>> = {
  'climbing.zip': [{ name: '../../outside.txt', content: 'This must not be written.' }],
  'link.zip': [
    { name: 'elsewhere', content: '/tmp', link: true },
    { name: 'elsewhere/outside.txt', content: 'This must not be written.' },
  ],
};
