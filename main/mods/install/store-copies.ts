import { configuredAntiCheat, storeOverlay } from '#shared/engine-config/stores.ts';
import type { StoreOverlay } from '#shared/engine-config/stores-schema.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { findEpicAppByInstallPath } from '../find/epic.ts';
import { EpicAntiCheatUnsupportedError, XboxAntiCheatUnsupportedError } from '../find/install-errors.ts';
import { isXboxInstallPath } from '../find/xbox.ts';

type ConfiguredGame = Pick<CatalogGame, 'engineConfig'>;

export const xboxStoreOverlay = (game: ConfiguredGame): StoreOverlay | null => storeOverlay(game, 'xbox');
export const epicStoreOverlay = (game: ConfiguredGame): StoreOverlay | null => storeOverlay(game, 'epic');

interface Finders {
  isXboxInstallPath: (path: string) => Promise<boolean>;
  findEpicAppByInstallPath: (path: string) => Promise<unknown>;
}

/** Refuses copies that anti-cheat protects: a mod in them could cost the streamer their account. */
export async function assertNoStoreAntiCheatConflict(
  installPath: string,
  game: ConfiguredGame & Pick<CatalogGame, 'name'>,
  finders: Finders = { isXboxInstallPath, findEpicAppByInstallPath },
): Promise<void> {
  if (!configuredAntiCheat(game)) return;
  if (!xboxStoreOverlay(game) && (await finders.isXboxInstallPath(installPath))) {
    throw new XboxAntiCheatUnsupportedError(game.name);
  }
  if (!epicStoreOverlay(game) && (await finders.findEpicAppByInstallPath(installPath))) {
    throw new EpicAntiCheatUnsupportedError(game.name);
  }
}
