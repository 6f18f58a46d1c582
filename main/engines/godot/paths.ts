/*
 * Reads a game's Godot config and derives from it where the mod's folder and script lie in the
 * game folder.
 */
import type { GodotEngineConfig } from '#shared/engine-config/godot.ts';
import { parseGodotEngineConfig } from '#shared/engine-config/godot.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';

/**
 * Throws on an invalid config, so callers get a usable one or stop. The error names the game.
 */
export function godotConfig({ name, engineConfig }: CatalogGame): GodotEngineConfig {
  const config = parseGodotEngineConfig(engineConfig);
  if (config) return config;
  throw new Error(`${name} has no valid Godot engine_config`);
}

export const modFolder = (folder: string, config: GodotEngineConfig): string =>
  placeOf(folder, config.modFolder);

export const scriptPath = (folder: string, { modFolder, autoload }: GodotEngineConfig): string =>
  placeOf(folder, `${modFolder}/${autoload.script}`);
