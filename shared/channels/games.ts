/*
 * Requests for the catalogue of games, their commands, and the state of a game and its engine.
 * Sending a command takes one object, which the schema below checks.
 */
import { z } from 'zod';
import type { CatalogGame, GameCommand } from '../games/catalogue.ts';
import type { EngineHealth, GameStatus } from '../games/game-status.ts';
import type { Failure, IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

/**
 * Only `command` is required. `webhookUrl` and `fields` may be null, the other optional fields may
 * not. Values in `params` must be strings: { amount: '5' } passes, { amount: 5 } is refused.
 */
const gameCommandRequest = z.object({
  gameId: z.string().optional(),
  engine: z.string().optional(),
  command: z.string(),
  params: z.record(z.string(), z.string()).optional(),
  webhookUrl: z.string().nullish(),
  fields: z.string().nullish(),
});

/**
 * The shape after parsing, derived from the schema so that the two can't drift apart.
 */
export type GameCommandRequest = z.output<typeof gameCommandRequest>;
/**
 * This travels inside an IpcResult, so look at both: a request can be answered and still carry
 * `success: false`.
 */
export type GameCommandOutcome = { success: boolean; message: string; resultCode: number };

export const gameRows = {
  GET_GAMES: request('games:get-all', 'getGames', [], answers<IpcResult<CatalogGame[]>>()),
  GAME_GET_COMMANDS: request(
    'game:get-commands',
    'getGameCommands',
    [z.string()],
    answers<IpcResult<GameCommand[]>>(),
  ),
  GAME_SEND_COMMAND: request(
    'game:send-command',
    'sendGameCommand',
    [gameCommandRequest],
    answers<IpcResult<GameCommandOutcome>>(),
  ),
  GAME_MOD_INIT: request(
    'game:mod-init',
    'gameModInit',
    [z.object({ gameId: z.string() })],
    answers<IpcResult<{ initialized: true }>>(),
  ),
  GAME_CHECK_ENGINE_HEALTH: request(
    'game:check-engine-health',
    'checkEngineHealth',
    [z.string(), z.number().nullable(), z.string().nullable()],
    answers<IpcResult<EngineHealth>>(),
  ),
  GAME_GET_STATUS: request(
    'game:get-status',
    'getGameStatus',
    [z.string()],
    answers<IpcResult<GameStatus>>(),
  ),
  GAME_DEBUG_MOD_STATE: request('game:debug-mod-state', 'getModState', [], answers<Failure>()),
};
