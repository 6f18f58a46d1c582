import { pathExists } from '#node/paths.ts';
import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { isSanAndreasFamilyConfig } from './config.ts';

export async function countExisting(folder: string, rels: readonly string[]): Promise<number> {
  const present = await Promise.all(rels.map((rel) => pathExists(placeOf(folder, rel))));
  return present.filter(Boolean).length;
}

export const allExist = async (folder: string, rels: readonly string[]): Promise<boolean> =>
  (await countExisting(folder, rels)) === rels.length;

/** The files by which the game's own mod is recognised. */
export const markerFiles = (config: GtaEngineConfig): string[] =>
  isSanAndreasFamilyConfig(config) ? config.modFiles : [config.modPlugin];

export const hasModAsync = (folder: string, config: GtaEngineConfig): Promise<boolean> =>
  allExist(folder, markerFiles(config));
