import { modStateAfterFailure } from '#shared/games/mod-auth.ts';
import type { ModAuthState } from '#shared/live/session.ts';
import { api } from './api.ts';

/** Hands the game's mod the key that commands are signed with. */
export async function initModAuth(gameId: string): Promise<ModAuthState> {
  const answer = await api.gameModInit({ gameId });
  return answer.ok ? 'ok' : modStateAfterFailure(answer.code);
}
