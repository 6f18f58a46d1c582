/*
 * Judges a server pack by the names of its entries and its manifest alone; the content of the
 * other files isn't looked at. Problems gather in one list: first what the manifest's schema
 * finds, then one line for each unsafe or stray file, then what the pack as a whole lacks or has
 * too much of. Only an empty list gives the `ok` result with the typed manifest.
 */
import { z } from 'zod';
import { isRecord } from '../is-record.ts';
import { holdsRecord } from './fields.ts';

export const MINECRAFT_PACK_FILE = 'kvr-pack.json';
export const MINECRAFT_PACK_PLUGINS_DIR = 'plugins/';
export const MINECRAFT_PACK_MAP_DIR = 'kvr-map/';
const MINECRAFT_PACK_FORMAT = 1;
export const MINECRAFT_PACK_PROPERTY_KEYS: readonly string[] = [
  'gamemode',
  'force-gamemode',
  'difficulty',
  'hardcore',
  'pvp',
  'allow-nether',
  'allow-flight',
  'generate-structures',
  'spawn-monsters',
  'spawn-animals',
  'spawn-npcs',
  'level-type',
  'level-seed',
  'view-distance',
  'simulation-distance',
];

/** Read unchecked: the rule also holds where a value is wrong. */
const propertyKeys = (pack: { properties?: unknown }): string[] =>
  isRecord(pack.properties) ? Object.keys(pack.properties) : [];

/**
 * A misspelt member fails, as the object is strict. `levelName` needs a letter or digit first,
 * then up to 39 more characters, which makes the 40 of the message.
 */
const minecraftPackSchema = z
  .strictObject({
    format: z.literal(MINECRAFT_PACK_FORMAT),
    /** Raised with every change of the map. */
    mapVersion: z.int().positive().optional(),
    /** The world's folder on the server; absent: "world". */
    levelName: z
      .string()
      .regex(/^[a-z0-9][a-z0-9_-]{0,39}$/, 'levelName must be 1-40 chars of a-z, 0-9, _ or -')
      .optional(),
    properties: z.record(z.string(), z.union([z.string().max(200), z.number(), z.boolean()])).optional(),
  })
  .refine((pack) => propertyKeys(pack).every((key) => MINECRAFT_PACK_PROPERTY_KEYS.includes(key)), {
    path: ['properties'],
    message: `properties may only set: ${MINECRAFT_PACK_PROPERTY_KEYS.join(', ')}`,
    when: holdsRecord,
  });
export type MinecraftPack = z.output<typeof minecraftPackSchema>;

export type MinecraftPackCheck =
  { ok: true; pack: MinecraftPack; hasMap: boolean } | { ok: false; errors: string[] };

/**
 * Only a whole part ".." climbs out, so "a..b.jar" passes. A backslash is refused anywhere,
 * because Windows would take it for a separator that the split on "/" doesn't see.
 */
const isUnsafe = (name: string): boolean =>
  name.includes('\\') || name.startsWith('/') || name.split('/').includes('..');

/** Whether a downloaded server pack has the one layout that can be installed; names all that is wrong with it. */
export function checkMinecraftPack(
  entryNames: readonly string[],
  manifest: unknown,
  expectMap: boolean,
): MinecraftPackCheck {
  const parsed = minecraftPackSchema.safeParse(manifest);
  // An issue with an empty path concerns the manifest itself, such as an unknown member or a value
  // that is no object; it is shown as "(root)".
  const errors = (parsed.error?.issues ?? []).map(
    ({ path, message }) => `${MINECRAFT_PACK_FILE}: ${path.join('.') || '(root)'} ${message}`,
  );
  // Entries that end in "/" are folders. Without them, an empty "kvr-map/" doesn't count as a map.
  const files = entryNames.filter((name) => !name.endsWith('/'));
  const inPack = (name: string) =>
    name === MINECRAFT_PACK_FILE ||
    name.startsWith(MINECRAFT_PACK_PLUGINS_DIR) ||
    name.startsWith(MINECRAFT_PACK_MAP_DIR);
  for (const name of files) {
    // Has to be asked before `inPack`: "plugins/../evil.jar" begins with "plugins/" and would pass
    // there.
    if (isUnsafe(name)) errors.push(`unsafe path in pack: ${name}`);
    else if (!inPack(name)) {
      errors.push(`unexpected file at the pack root: ${name} (only kvr-pack.json, plugins/, kvr-map/)`);
    }
  }

  // An unsafe name was reported above and must not also meet one of the requirements below.
  const safe = files.filter((name) => !isUnsafe(name));
  const hasMap = safe.some((name) => name.startsWith(MINECRAFT_PACK_MAP_DIR));
  // All of these are evaluated, so one pack can get several. The jar has to lie directly in
  // "plugins/": "plugins/lib/a.jar" isn't enough. The rule on `mapVersion` waits for a manifest
  // that parsed, as there is no data to read otherwise.
  const complaints: [wrong: boolean, message: string][] = [
    [!safe.includes(MINECRAFT_PACK_FILE), 'missing kvr-pack.json'],
    [
      !safe.some((name) => /^plugins\/[^/]+\.[jJ][aA][rR]$/.test(name)),
      'no plugin jar at plugins/<Name>.jar',
    ],
    [
      hasMap && !safe.includes(`${MINECRAFT_PACK_MAP_DIR}level.dat`),
      "kvr-map/ has no level.dat at its root (zip the world folder's contents, not the folder)",
    ],
    [expectMap && !hasMap, 'the manifest sets engineConfig.map but the pack has no kvr-map/'],
    [!expectMap && hasMap, 'the pack ships kvr-map/ but the manifest does not set engineConfig.map: true'],
    [
      parsed.success && hasMap && parsed.data.mapVersion === undefined,
      'kvr-pack.json: a pack with a map must set mapVersion',
    ],
  ];
  errors.push(...complaints.filter(([wrong]) => wrong).map(([, message]) => message));
  return parsed.success && !errors.length ? { ok: true, pack: parsed.data, hasMap } : { ok: false, errors };
}
