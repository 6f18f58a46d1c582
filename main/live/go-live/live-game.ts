import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { KeyboardDispatcher } from '../../mods/keyboard/dispatcher.ts';
import { loadKeyboardGap } from '../../mods/keyboard/saved-gap.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';
import { wordedFailure } from './worded-failure.ts';

export type LiveGame = CatalogGame & { engine: string };

interface Dependencies {
  service: Pick<ServiceClient, 'get'>;
  catalogue: Pick<Catalogue, 'getCatalog'>;
  keyboard: Pick<KeyboardDispatcher, 'setGap'>;
  /** Some games read their events in their own folder, which may have been moved. Nobody waits for it. */
  lookForGame?(gameId: string): unknown;
  log: Log;
}

/** What a session needs of a game besides the streamer's rules. */
export function createLiveGames({ service, catalogue, keyboard, lookForGame, log }: Dependencies) {
  return {
    /** The game's record, if one can go live with it. */
    async find(gameId: string): Promise<ApiResult<LiveGame>> {
      const catalog = await catalogue.getCatalog();
      if (!catalog.ok) {
        return wordedFailure(
          catalog,
          'FETCH_ERROR',
          fillParams(GAME_FAILURES.listMissing, { reason: catalog.message }),
        );
      }
      const game = catalog.data.games.find(({ id }) => id === gameId);
      if (!game) return fail('GAME_NOT_FOUND', fillParams(GAME_FAILURES.notFound, { game: gameId }));
      const { engine } = game;
      if (!engine) return fail('UNSUPPORTED_GAME', GAME_FAILURES.notForLive);
      lookForGame?.(gameId);
      return ok({ ...game, engine });
    },

    loadCommands: async (gameId: string) =>
      withMembers(
        ['commands'],
        await service.get<{ commands: GameCommand[] }>(`/api/games/${encodeURIComponent(gameId)}/commands`),
      ),

    /** Games without a mod are played by key presses, at the streamer's pace. */
    async prepareKeyboard({ id, engine, keyboardGapMs }: LiveGame): Promise<void> {
      if (engine !== 'keyboard') return;
      keyboard.setGap(id, await loadKeyboardGap((path) => service.get(path), id, keyboardGapMs, log));
    },
  };
}

export type LiveGames = ReturnType<typeof createLiveGames>;
