/*
 * One push that carries the state of a hosted game to the main window.
 */
import type { InternalGameState } from '../games/hosted-games.ts';
import { answers, push } from './row.ts';

export const hostedGameRows = {
  INTERNAL_GAME_STATE: push(
    'internal-game:state',
    'onInternalGameState',
    'main',
    answers<InternalGameState>(),
  ),
};
