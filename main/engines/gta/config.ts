import type { GtaEngineConfig } from '#shared/engine-config/gta.ts';
import { parseGtaEngineConfig } from '#shared/engine-config/gta.ts';
import type { ChaosModVPin, GtaVEdition, GtaVEngineConfig } from '#shared/engine-config/gta-v.ts';
import type {
  GtaSanAndreasDeEngineConfig,
  GtaSanAndreasDeNativeEngineConfig,
} from '#shared/engine-config/san-andreas.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

export type SanAndreasFamilyConfig = GtaSanAndreasDeEngineConfig | GtaSanAndreasDeNativeEngineConfig;

/** Its mod is a script, for which it needs CLEO Redux. */
export const isSanAndreasConfig = (config: GtaEngineConfig): config is GtaSanAndreasDeEngineConfig =>
  config.profile === 'san-andreas-de';

/** Its mod needs no loader: it brings its own proxy library. */
export const isSanAndreasNativeConfig = (
  config: GtaEngineConfig,
): config is GtaSanAndreasDeNativeEngineConfig => config.profile === 'san-andreas-de-native';

export const isSanAndreasFamilyConfig = (config: GtaEngineConfig): config is SanAndreasFamilyConfig =>
  isSanAndreasConfig(config) || isSanAndreasNativeConfig(config);

export const sanAndreasProgram = ({ binariesPath }: SanAndreasFamilyConfig): string =>
  `${binariesPath}/SanAndreas.exe`;

/** Each edition is a game of its own in the catalogue. */
export const editionOf = ({ edition = 'legacy' }: Pick<GtaVEngineConfig, 'edition'>): GtaVEdition => edition;

/** The build of ChaosMod V that the game's mod needs, if it needs one. */
export const chaosModPin = (config: GtaEngineConfig): ChaosModVPin | undefined =>
  isSanAndreasFamilyConfig(config) ? undefined : config.runtimes?.chaosModV;

export const steamAppIdFor = (config: GtaEngineConfig): string =>
  isSanAndreasFamilyConfig(config) ? config.steamAppId : config.steamAppIds[editionOf(config)];

export function cfgOf({ id, engineConfig }: CatalogGame): GtaEngineConfig {
  const config = parseGtaEngineConfig(engineConfig);
  if (config) return config;
  // Invalid settings for other stores' builds don't matter here.
  const { stores, ...rest } = engineConfig ?? {};
  const withoutStores = stores === undefined ? null : parseGtaEngineConfig(rest);
  if (withoutStores) return withoutStores;
  throw new Error(`Game ${id} has no valid 'gta' engine_config`);
}
