import type { MutablePolicy } from '../../../mods/ledger/records.ts';

export const VERSION_FILE = 'kelvori-version.txt';
export const EVENT_FILE = 'kvr_event.cfg';
export const LAUNCH_FILE = 'kvr_launch.cfg';
export const MOD_CONFIG_FILE = 'zm_mod.cfg';
const BLACK_OPS_3_CONFIG_FILES = [MOD_CONFIG_FILE, EVENT_FILE, LAUNCH_FILE, VERSION_FILE] as const;

const BLACK_OPS_3_LANGUAGE_PREFIXES = [
  ...['bp', 'ea', 'en', 'es', 'fr', 'ge'],
  ...['it', 'ja', 'po', 'ru', 'sc', 'tc'],
] as const;

const localizedFastfiles = (prefix: string): string[] =>
  ['core_mod', 'zm_mod'].map((name) => `zone/${prefix}_${name}.ff`);

const layoutOf = (prefixes: readonly string[]): readonly string[] =>
  [
    'zone/core_mod.ff',
    'zone/zm_mod.ff',
    ...prefixes.flatMap(localizedFastfiles),
    ...BLACK_OPS_3_CONFIG_FILES,
  ].sort();

const ENGLISH_ONLY = layoutOf(['en']);
const ALL_LANGUAGES = layoutOf(BLACK_OPS_3_LANGUAGE_PREFIXES);

/** The mod's files below its folder. It is whole only with exactly one of these sets. */
const BLACK_OPS_3_RUNTIME_LAYOUTS = [ENGLISH_ONLY, ALL_LANGUAGES];
export const BLACK_OPS_3_KNOWN_RUNTIME_FILES: ReadonlySet<string> = new Set(ALL_LANGUAGES);
/** The only folder in the mod's. */
export const RUNTIME_FOLDER = 'zone';

/** The set that these files are probably meant to be. */
export const intendedRuntimeLayout = (files: readonly string[]): readonly string[] =>
  files.some((file) => BLACK_OPS_3_KNOWN_RUNTIME_FILES.has(file) && !ENGLISH_ONLY.includes(file))
    ? ALL_LANGUAGES
    : ENGLISH_ONLY;

export function matchingRuntimeLayout(files: readonly string[]): readonly string[] | null {
  const present = new Set(files);
  const matches = (layout: readonly string[]) =>
    layout.length === present.size && layout.every((file) => present.has(file));
  return BLACK_OPS_3_RUNTIME_LAYOUTS.find(matches) ?? null;
}

/** These change while the game is played, and stay the mod's as long as they keep to their rules. */
export const MUTABLE_POLICIES: ReadonlyMap<string, MutablePolicy> = new Map([
  [EVENT_FILE, 'bo3-event-envelope-v2'],
  [LAUNCH_FILE, 'bo3-launch-settings-v1'],
]);
