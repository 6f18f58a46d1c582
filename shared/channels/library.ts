/*
 * Lists, adds, removes and orders the user's games by id. The new order is an array of strings in
 * which duplicates and an empty list pass, and its answer holds games, not bare success.
 */
import { z } from 'zod';
import type { UserGame } from '../games/catalogue.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

const gameId = z.string();

export const libraryRows = {
  GET_USER_GAMES: request('user-games:get-all', 'getUserGames', [], answers<IpcResult<UserGame[]>>()),
  ADD_USER_GAME: request('user-games:add', 'addUserGame', [gameId], answers<IpcResult<UserGame>>()),
  REMOVE_USER_GAME: request(
    'user-games:remove',
    'removeUserGame',
    [gameId],
    answers<IpcResult<{ success: true }>>(),
  ),
  REORDER_USER_GAMES: request(
    'user-games:reorder',
    'reorderUserGames',
    [z.array(gameId)],
    answers<IpcResult<{ userGames: UserGame[] }>>(),
  ),
};
