import type { Catalogue } from '../../service/catalogue.ts';
import { getGamePort } from '../game-registry.ts';
import type { ModTransport } from '../transport/command-transport.ts';
import type { FindHandler } from './game-operation.ts';
import { findInstall } from './game-operation.ts';
import type { GameReports } from './reports.ts';

interface Dependencies {
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  findHandler: FindHandler;
  mods: Pick<ModTransport, 'checkModHealth'>;
  reports: GameReports;
  /** Records in the session log from which stores this run's games came. */
  noteSessionDistributor(name: string): void;
}

/** Reports to the statistics which mod has just accepted its credentials. Never rejects. */
export const createReportModConnected =
  ({ catalogue, findHandler, mods, reports, noteSessionDistributor }: Dependencies) =>
  async (gameId: string): Promise<void> => {
    try {
      const game = await catalogue.getCatalogGame(gameId);
      if (!game) return;
      const { engine } = game;
      const handler = findHandler(engine);
      const distributor = (handler && (await findInstall(handler, game))?.source) ?? null;
      const health = await mods.checkModHealth(engine ?? undefined, getGamePort(gameId), gameId);
      if (distributor) noteSessionDistributor(distributor);
      const modVersion = (health.ok && health.data.modVersion) || null;
      reports.event({ eventType: 'mod_connected', gameId, props: { distributor, engine, modVersion } });
    } catch {
      // Statistics must not fail a mod's connection.
    }
  };
