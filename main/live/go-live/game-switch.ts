/*
 * Gives a running live session a new game without closing its connection. Requests pass through a
 * queue that hands each run a ticket. The run loads the new game's lists and commands, asks the
 * service to move the session, shakes hands with the mod and only then writes to the manager, so a
 * failure on the way leaves the manager's configuration as it was. The ticket is checked again
 * after the waits, because the session may end during them.
 */
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { Log } from '#shared/log.ts';
import type { Failure, IpcResult } from '#shared/result.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import { mayBeStored } from '../../service/may-be-stored.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';
import type { LiveManager } from '../live-manager.ts';
import type { PushBannerActiveGame } from './banner-game.ts';
import type { SwitchTicket } from './game-switch-queue.ts';
import { cancelledGameSwitch, createGameSwitchQueue } from './game-switch-queue.ts';
import type { LiveGames } from './live-game.ts';
import type { LiveLists } from './live-lists.ts';
import type { HandshakeOutcome, ModHandshake } from './mod-handshake.ts';
import { readAhead } from './read-ahead.ts';
import type { StartedSession } from './streaming-session.ts';
import { issuedCredentials, sessionPath } from './streaming-session.ts';
import { wordedFailure } from './worded-failure.ts';

interface Dependencies {
  manager: LiveManager;
  service: Pick<ServiceClient, 'post'>;
  games: LiveGames;
  lists: LiveLists;
  handshake: ModHandshake;
  pushBannerActiveGame: PushBannerActiveGame;
  log: Log;
}

type Switched = { status: 'switched' | 'already-active' };
/**
 * Used when the service issues no credentials: the null auth then replaces whatever the previous
 * game had left in the manager.
 */
const UNSIGNED: HandshakeOutcome = { auth: null, state: 'n/a' };

/** Moves the running session to another game. The connection and all that belongs to no game go on. */
export function createGameSwitch({
  manager,
  service,
  games,
  lists,
  handshake,
  pushBannerActiveGame,
  log,
}: Dependencies) {
  async function runGameSwitch(gameId: string, ticket: SwitchTicket): Promise<IpcResult<Switched>> {
    const { sessionId, isCurrent, isSessionCurrent } = ticket;
    if (manager.activeGameId === gameId) return ok({ status: 'already-active' });

    const { mappings, gifts, audio, sounds, scares, likeGoals } = lists;
    // A list in here stops the switch when it can't be read. likeGoals is read along with them,
    // but its failure is tolerated.
    const needed = [mappings, gifts, audio, sounds, scares];
    const ahead = readAhead([...needed, likeGoals], gameId);
    const [commands] = await Promise.all([games.loadCommands(gameId), ahead.read()]);
    const unloaded = (cause: Failure) => wordedFailure(cause, 'FETCH_ERROR', GAME_FAILURES.switchNotLoaded);
    if (!commands.ok) return unloaded(commands);
    // Reports the first failure in the order of needed, so mappings come before gifts if both
    // failed.
    const missing = needed.map(ahead.failureOf).find((failure) => failure !== null);
    if (missing) return unloaded(missing);
    if (!isCurrent()) return cancelledGameSwitch();
    const game = await games.find(gameId);
    if (!game.ok) return game;
    await games.prepareKeyboard(game.data);
    // Finding the game and preparing the keyboard both wait, so the ticket is checked once more.
    // This is the last point at which the switch can be dropped before the service hears of it.
    if (!isCurrent()) return cancelledGameSwitch();

    // From here on the service names the new game: only the end of the session stops the switch.
    const move = async () =>
      withMembers(
        ['session'],
        await service.post<StartedSession>(sessionPath(sessionId, 'game'), { gameId }),
      );
    let moved = await move();
    // If only the answer was lost, the service would go on naming a game that isn't live.
    if (!moved.ok && mayBeStored(moved) && isSessionCurrent()) moved = await move();
    if (!isSessionCurrent()) return cancelledGameSwitch();
    if (!moved.ok) return moved;
    if (moved.data.session.id !== sessionId) {
      return fail('SWITCH_ERROR', GAME_FAILURES.switchOtherSession);
    }
    const issued = issuedCredentials(moved.data);
    const { auth, state } = issued ? await handshake(game.data, issued, 'game switch') : UNSIGNED;
    if (isSessionCurrent()) await ahead.read();
    if (!isSessionCurrent()) return cancelledGameSwitch();

    // Nothing waits between the check above and the return, so the session can't end halfway
    // through these writes. A new await in here would need another check after it.
    manager.setModAuth(auth);
    manager.modAuthState = state;
    const { engine } = game.data;
    // commands, gameId and engine come after the spread, so they win over members of the same name
    // in ahead.config().
    manager.updateConfig({ ...ahead.config(), commands: commands.data.commands, gameId, engine });
    ahead.catchUp();
    log('info', 'Live: Game switched without reconnecting', { sessionId, gameId });
    pushBannerActiveGame('switch');
    return ok({ status: 'switched' });
  }

  // Passed as a function, so that the queue can look up the session at the moment it needs it;
  // null means that none is running.
  const queue = createGameSwitchQueue(() => manager.scope?.sessionId ?? null);
  return (gameId: string): Promise<IpcResult<Switched>> =>
    queue((ticket) =>
      runGameSwitch(gameId, ticket).catch((error) =>
        fail('SWITCH_ERROR', errorText(error, GAME_FAILURES.switchFailed)),
      ),
    );
}

export type SwitchLiveGame = ReturnType<typeof createGameSwitch>;
