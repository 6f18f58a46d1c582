import type { gameRows } from '#shared/channels/games.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { configWithCheckedVariant } from '#shared/engine-config/checked-variant.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { fail, ok } from '#shared/result.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { setGamePorts } from '../mods/game-registry.ts';
import type { GameOperations } from '../mods/operations/game-operations.ts';
import type { SendGameCommand } from '../mods/transport/command-routing.ts';
import type { ModCredentialsService } from '../mods/transport/credentials.ts';
import type { Catalogue } from '../service/catalogue.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member } from '../service/with-members.ts';

interface Operations {
  service: Pick<ServiceClient, 'get' | 'API_BASE_URL'>;
  catalogue: Catalogue;
  manager: LiveManager;
  credentials: ModCredentialsService;
  sendGameCommand: SendGameCommand;
  games: Pick<GameOperations, 'checkEngineHealth' | 'getGameStatus' | 'reportModConnected'>;
}

export function gameChannels(operations: Operations): HandlersOf<typeof gameRows> {
  const { service, catalogue, manager, credentials, sendGameCommand, games } = operations;
  const resolveUrl = (url: string | null | undefined): string | null =>
    url?.startsWith('/') ? service.API_BASE_URL + url : url || null;

  return {
    async GET_GAMES() {
      const catalog = await catalogue.getCatalog({ fresh: true });
      if (!catalog.ok) return catalog;
      const listed = catalog.data.games.map((game) => ({
        ...game,
        engineConfig: configWithCheckedVariant(game),
        iconUrl: resolveUrl(game.iconUrl),
        bannerUrl: resolveUrl(game.bannerUrl),
      }));
      setGamePorts(listed);
      return ok(listed);
    },
    async GAME_GET_COMMANDS(gameId) {
      const answer = await service.get<{ commands: GameCommand[] }>(
        `/api/games/${encodeURIComponent(gameId)}/commands`,
      );
      const commands = member('commands', answer);
      // Whatever a page offers from now on has to work in the running stream, too. An empty list would end its events.
      if (commands.ok && commands.data.length && gameId === manager.activeGameId)
        manager.updateConfig({ commands: commands.data });
      return commands;
    },
    GAME_SEND_COMMAND: (input) => sendGameCommand(input, manager),
    async GAME_MOD_INIT({ gameId }) {
      const started = await credentials.runModInit(gameId, manager);
      if (!started.ok) return started;
      void games.reportModConnected(gameId);
      return ok({ initialized: true });
    },
    GAME_CHECK_ENGINE_HEALTH: games.checkEngineHealth,
    GAME_GET_STATUS: games.getGameStatus,
    GAME_DEBUG_MOD_STATE: () => fail('DEV_ONLY', 'Mod state is a dev-only diagnostic.'),
  };
}
