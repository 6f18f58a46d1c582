import { readFile, rm, rmdir } from 'node:fs/promises';
import { writeFileAtomic } from '#node/files.ts';
import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { CHAOS_MOD_FOLDER, hasChaosMod } from './chaos-mod.ts';
import { chaosModPin, editionOf, isSanAndreasFamilyConfig } from './config.ts';

const CHAOSMOD_HOOK_BLACKLIST_REL = `${CHAOS_MOD_FOLDER}/.blacklistedhooks`;
/** What ChaosMod V must not hook into in the Enhanced edition. */
const CHAOSMOD_ENHANCED_SKIPPED_HOOKS = ['IDXGISwapChain::Present'];

export const chaosModHookBlacklistApplies = (config: GtaEngineConfig): boolean =>
  !isSanAndreasFamilyConfig(config) && editionOf(config) === 'enhanced' && chaosModPin(config) !== undefined;

const parseHookBlacklist = (text: string): string[] =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line);

async function readHookBlacklist(path: string): Promise<string | null> {
  return readFile(path, 'utf8').catch((error) => {
    if (error.code === 'ENOENT') return null;
    throw error;
  });
}

const textOf = (hooks: readonly string[]): string => `${hooks.join('\n')}\n`;

/** Tells ChaosMod V which of the game's functions to leave alone. */
export async function ensureChaosModHookBlacklist(folder: string): Promise<void> {
  if (!(await hasChaosMod(folder))) return;
  const path = placeOf(folder, CHAOSMOD_HOOK_BLACKLIST_REL);
  const text = await readHookBlacklist(path);
  const hooks = parseHookBlacklist(text ?? '');
  const missing = CHAOSMOD_ENHANCED_SKIPPED_HOOKS.filter((hook) => !hooks.includes(hook));
  const wanted = textOf([...hooks, ...missing]);
  if (wanted !== text) await writeFileAtomic(path, wanted);
}

/** Once ChaosMod V is gone, only the streamer's own lines are left. */
export async function releaseChaosModHookBlacklist(folder: string): Promise<void> {
  if (await hasChaosMod(folder)) return;
  const path = placeOf(folder, CHAOSMOD_HOOK_BLACKLIST_REL);
  const text = await readHookBlacklist(path);
  if (text === null) return;
  const hooks = parseHookBlacklist(text).filter((hook) => !CHAOSMOD_ENHANCED_SKIPPED_HOOKS.includes(hook));
  if (hooks.length) return writeFileAtomic(path, textOf(hooks));
  await rm(path);
  const home = placeOf(folder, CHAOS_MOD_FOLDER);
  await rmdir(home).catch(() => {});
}
