/*
 * Builds test data for a Black Ops 3 mod as plain strings, without touching the disk. One function
 * maps relative file names to contents for a given version, and the other gives the text of an
 * inbox that holds a single event.
 */
import { BLACK_OPS3_RELEASE_LAUNCH_LINES } from '../../../mods/ledger/black-ops-3-content.ts';

export const LANGUAGES = ['bp', 'ea', 'en', 'es', 'fr', 'ge', 'it', 'ja', 'po', 'ru', 'sc', 'tc'];
export const MOD_URL = 'https://files.example/mod.zip';

/** The mod's files as one version of it brings them. */
export function releaseFiles(version: string, languages: readonly string[] = ['en']): Record<string, string> {
  // The empty prefix yields the fastfiles without a language. With ['en'] the four names are
  // zone/core_mod.ff, zone/zm_mod.ff, zone/en_core_mod.ff and zone/en_zm_mod.ff.
  const fastfiles = ['', ...languages.map((language) => `${language}_`)].flatMap((language) =>
    ['core_mod', 'zm_mod'].map((name) => `zone/${language}${name}.ff`),
  );
  return {
    ...Object.fromEntries(fastfiles.map((name) => [name, `${name} ${version}`])),
    'zm_mod.cfg': '// Kelvori\nbind F8 "exec kvr_event.cfg"\nexec kvr_launch.cfg\n',
    'kvr_event.cfg': '// nothing waits\n',
    'kvr_launch.cfg': `${BLACK_OPS3_RELEASE_LAUNCH_LINES.join('\r\n')}\r\n`,
    'kelvori-version.txt': `${version}\n`,
  };
}

/** What the inbox holds after events. */
export const eventBatch = (first: number): string =>
  [
    `modvar kvr_batch_id "${first}"`,
    'modvar kvr_batch_count "1"',
    `modvar kvr_batch_0 "${first}|give_ammo|streamer|0|0|0|Noor"`,
    `modvar kvr_batch_commit "${first}"`,
  ].join('\r\n');
