/*
 * Works out whether an owned game's mod is missing, outdated or current, from one of two sources.
 * A local Minecraft game is judged by its server's state, and any other game by its setup status
 * and the live hash of its mod file. The hooks for both sources run in every render, but at most
 * one query is enabled.
 */
import { useQuery } from '@tanstack/react-query';
import { setupOpts, useSourceUrlHashState } from '#launcher/data/setup.ts';
import {
  isLocalMinecraft,
  isMcPluginUpdateAvailable,
  setUpConfig,
} from '#launcher/features/minecraft/minecraft-server.ts';
import { isModUpdateAvailable } from '#launcher/features/mod-setup/mod-state.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

export interface ModStanding {
  kind: 'missing' | 'outdated' | 'current';
  /** Most engines don't report it. */
  installed: string | null;
}

const MISSING: ModStanding = { kind: 'missing', installed: null };
const installedMod = (installed: string | null, isOutdated: boolean): ModStanding => ({
  kind: isOutdated ? 'outdated' : 'current',
  installed,
});

/** How an owned game's mod stands, by the rules of its own page; null while that isn't known. */
export function useModStanding(game: CatalogGame, isOwned: boolean): ModStanding | null {
  // For a game that isn't owned, or that has no mod file, both queries stay disabled and the
  // result is null.
  const hasMod = isOwned && Boolean(game.modFileUrl);
  const isPlugin = isLocalMinecraft(game);
  const server = useQuery({ ...setupOpts.mcServerState(game.id), enabled: hasMod && isPlugin }).data;
  const status = useQuery({ ...setupOpts.gameSetup(game.id), enabled: hasMod && !isPlugin }).data;
  const { hash } = useSourceUrlHashState(hasMod && !isPlugin ? game.modFileUrl : undefined);
  if (!hasMod) return null;

  if (isPlugin) {
    // No server data means "not known yet", whereas server data without a config, or without the
    // plugin in it, means the mod is missing.
    if (!server) return null;
    const config = setUpConfig(server);
    if (!config?.pluginInstalled) return MISSING;
    return installedMod(config.pluginVersion, isMcPluginUpdateAvailable(game, config));
  }
  // This comes before the hash check because a missing mod needs no comparison: it can be reported
  // while the hash is still unknown. Telling outdated from current needs both values.
  if (status && !status.hasMod) return MISSING;
  if (!status || !hash) return null;
  const isOutdated = isModUpdateAvailable({
    installedHash: status.modSourceHash,
    liveHash: hash,
    installedVersion: status.modVersion,
    liveVersion: game.modVersion ?? null,
  });
  return installedMod(status.modVersion, isOutdated);
}
