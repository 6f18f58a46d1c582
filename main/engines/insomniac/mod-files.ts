import { pathExists } from '#node/paths.ts';
import type { InsomniacEngineConfig } from '#shared/engine-config/insomniac.ts';
import { parseInsomniacEngineConfig } from '#shared/engine-config/insomniac.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ModConflict } from '#shared/games/game-setup.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { foreignProxyConflict, isForeignFile } from '../foreign-file.ts';

/** The game loads it at its start, and it loads the mod. Other mods come with one of the same name. */
export const PROXY_DLL = 'winmm.dll';
export const NO_CONFIG = 'This game has no Insomniac engine config.';

export const cfgOf = ({ engineConfig }: CatalogGame): InsomniacEngineConfig | null =>
  parseInsomniacEngineConfig(engineConfig);

export function requireCfg(game: CatalogGame): InsomniacEngineConfig {
  const config = cfgOf(game);
  if (config) return config;
  throw new Error(NO_CONFIG);
}

export async function modFilesPresent(
  folder: string,
  { modFiles }: Pick<InsomniacEngineConfig, 'modFiles'>,
): Promise<boolean> {
  const present = await Promise.all(modFiles.map((name) => pathExists(placeOf(folder, name))));
  return present.every(Boolean);
}

/** As the configuration writes it. */
const proxyRel = ({ modFiles }: Pick<InsomniacEngineConfig, 'modFiles'>): string | null =>
  modFiles.find((name) => name.toLowerCase() === PROXY_DLL) ?? null;

export async function detectConflicts(
  folder: string,
  gameId: string,
  config: Pick<InsomniacEngineConfig, 'modFiles'>,
): Promise<ModConflict[]> {
  const proxy = proxyRel(config);
  if (!proxy || !(await isForeignFile(folder, gameId, proxy))) return [];
  return [foreignProxyConflict('insomniac-foreign-proxy-dll', proxy, proxy)];
}
