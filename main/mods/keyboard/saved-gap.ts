import { DEFAULT_KEYBOARD_GAP_MS } from '#shared/games/keyboard.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import { withMembers } from '../../service/with-members.ts';

type UserGames = { userGames: { gameId: string; keyboardGapMs?: number | null }[] };

/** The pause between a game's key presses: the streamer's own, else the catalogue's, else the usual one. */
export async function loadKeyboardGap(
  get: (path: string) => Promise<ApiResult<UserGames>>,
  gameId: string,
  adminGapMs: number | null | undefined,
  warn: Log,
): Promise<number> {
  const fallback = adminGapMs ?? DEFAULT_KEYBOARD_GAP_MS;
  const answer = withMembers(['userGames'], await get('/api/user-games'));
  if (answer.ok) {
    return answer.data.userGames.find((game) => game.gameId === gameId)?.keyboardGapMs ?? fallback;
  }
  const { code, message } = answer;
  warn('warn', "Keyboard: couldn't load the streamer's saved key gap; using the default", {
    gameId,
    gapMs: fallback,
    code,
    message,
  });
  return fallback;
}
