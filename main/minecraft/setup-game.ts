import { parseMinecraftEngineConfig } from '#shared/engine-config/minecraft.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { Catalogue } from '../service/catalogue.ts';

/** What the setup of a server needs to know of its game. */
export interface McSetupGame {
  id: string;
  name: string;
  serverVersion: string;
  modFileUrl?: string;
  modVersion?: string;
  /** The game brings a world. */
  map: boolean;
}

/** Throws when the catalogue can't be read. */
export async function resolveMcGame(
  { getCatalogGame }: Pick<Catalogue, 'getCatalogGame'>,
  gameId: string,
): Promise<IpcResult<McSetupGame>> {
  const game = await getCatalogGame(gameId);
  if (!game) return fail('NO_GAME', fillParams(GAME_FAILURES.notFound, { game: gameId }));
  const { id, name, engineConfig, modFileUrl, modVersion } = game;
  if (engineConfig?.hosting === 'remote') {
    return fail('REMOTE_HOSTING', fillParams(MINECRAFT_FAILURES.notHere, { game: name }));
  }
  const config = parseMinecraftEngineConfig(engineConfig);
  if (!config) return fail('NO_SERVER_VERSION', fillParams(MINECRAFT_FAILURES.noVersion, { game: name }));
  return ok({
    id,
    name,
    serverVersion: config.serverVersion,
    modFileUrl,
    modVersion,
    map: config.map === true,
  });
}
