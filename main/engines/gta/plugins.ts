import { readdir } from 'node:fs/promises';
import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { isSanAndreasFamilyConfig } from './config.ts';

const ASI = /\.asi$/i;
const CLEO_SCRIPT = /(?<!\.d)\.(js|mjs|ts|cs|csi|s)$/i;
const CLEO_PLUGIN = /\.cleo$/i;

/** Everything that the game's mod loaders would run, whoever has put it there. */
export async function listPlugins(folder: string, config: GtaEngineConfig): Promise<string[]> {
  const places: [string, RegExp][] = isSanAndreasFamilyConfig(config)
    ? [
        [`${config.binariesPath}/`, ASI],
        [`${config.binariesPath}/CLEO/`, CLEO_SCRIPT],
        [`${config.binariesPath}/CLEO/CLEO_PLUGINS/`, CLEO_PLUGIN],
      ]
    : [['', ASI]];
  const found = await Promise.all(
    places.map(async ([place, pattern]) => {
      const names = await readdir(placeOf(folder, place)).catch((): string[] => []);
      return names.filter((name) => pattern.test(name)).map((name) => place + name);
    }),
  );
  return found.flat();
}
