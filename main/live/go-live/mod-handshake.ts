import type { ModCredentials } from '#shared/games/catalogue.ts';
import { modStateAfterFailure } from '#shared/games/mod-auth.ts';
import type { ModAuthState } from '#shared/live/session.ts';
import type { Log } from '#shared/log.ts';
import type { ModTransport } from '../../mods/transport/command-transport.ts';
import type { ModAuth } from '../../mods/transport/signature.ts';
import { toActionMap } from '../../mods/transport/signature.ts';
import type { LiveGame } from './live-game.ts';

interface Dependencies {
  initMod: ModTransport['initMod'];
  getGamePort(gameId: string): number | undefined;
  log: Log;
}

/** Without credentials the game's commands go unsigned; the state tells the interface why. */
export type HandshakeOutcome = { auth: ModAuth | null; state: ModAuthState };

const LINES = {
  'go-live': { start: '', failure: ' — falling back to unsigned' },
  'game switch': { start: ' (game switch)', failure: ' on game switch' },
};

/** Sends the service's credentials to the mod. A mod that refuses them, or isn't running, never blocks the go-live. */
export const createModHandshake =
  ({ initMod, getGamePort, log }: Dependencies) =>
  async (
    { id: gameId, engine }: LiveGame,
    { modToken, actionMap }: ModCredentials,
    occasion: keyof typeof LINES,
  ): Promise<HandshakeOutcome> => {
    const about = { engine, gameId, actionCount: actionMap.length };
    log('info', `Mod: /init handshake starting${LINES[occasion].start}`, about);
    const answer = await initMod(engine, modToken, actionMap, getGamePort(gameId));
    if (answer.ok) {
      log('info', 'Mod: /init handshake succeeded', about);
      return { auth: { gameId, modToken, actionMap: toActionMap(actionMap) }, state: 'ok' };
    }
    const { code, message } = answer;
    log('error', `Mod: /init handshake failed${LINES[occasion].failure}`, { ...about, code, message });
    return { auth: null, state: modStateAfterFailure(code) };
  };

export type ModHandshake = ReturnType<typeof createModHandshake>;
