import type { CatalogGame } from '../games/catalogue.ts';
import { parseGtaEngineConfig } from './gta.ts';
import { parseUnityEngineConfig } from './unity.ts';

/**
 * The game's configuration for the window, which has no schemas: the member that selects a variant of the engine
 * stays only in a valid record.
 */
export function configWithCheckedVariant({
  engine,
  engineConfig,
}: Pick<CatalogGame, 'engine' | 'engineConfig'>): CatalogGame['engineConfig'] {
  if (!engineConfig) return engineConfig;
  const without = (member: string) =>
    Object.fromEntries(Object.entries(engineConfig).filter(([name]) => name !== member));
  if (engine === 'gta' && !parseGtaEngineConfig(engineConfig)) return without('profile');
  if (engine === 'unity' && !parseUnityEngineConfig(engineConfig)) return without('loader');
  return engineConfig;
}
