/*
 * Takes a streamer live and ends the session again. A go-live first loads the game, its commands,
 * the lists and the settings side by side and refuses if something it needs is missing. Only then
 * does it end the earlier session, open a new one at the service, set up the mod and connect the
 * manager. The attempt under way is kept in a shared variable, through which endLive calls it off.
 * A failure after the session was opened stops that session again, and runLiveConnect turns what
 * was thrown into a failed result.
 */
import type { Clock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { LiveConnectRequest } from '#shared/live/events.ts';
import { LIVE_FAILURES, sessionRefusedLine } from '#shared/live/status-lines.ts';
import type { Log } from '#shared/log.ts';
import type { Failure, IpcResult } from '#shared/result.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { withMembers } from '../../service/with-members.ts';
import { emptyLiveConfig } from '../live.ts';
import type { LiveManager } from '../live-manager.ts';
import { Attempt } from './attempt.ts';
import type { PushBannerActiveGame } from './banner-game.ts';
import type { EffectSettings } from './effect-settings.ts';
import type { LiveGame, LiveGames } from './live-game.ts';
import type { LiveLists } from './live-lists.ts';
import type { ModHandshake } from './mod-handshake.ts';
import type { OverlayPages } from './overlay-pages.ts';
import { readAhead } from './read-ahead.ts';
import type { StartedSession, StopSession } from './streaming-session.ts';
import { issuedCredentials, sessionPath } from './streaming-session.ts';
import { wordedFailure } from './worded-failure.ts';

interface Dependencies {
  manager: LiveManager;
  service: Pick<ServiceClient, 'post' | 'patch'>;
  games: LiveGames;
  lists: LiveLists;
  settings: EffectSettings;
  handshake: ModHandshake;
  pages: OverlayPages;
  stopSession: StopSession;
  pushBannerActiveGame: PushBannerActiveGame;
  /** For games whose server runs on this machine. Nobody waits for it. */
  startGameServer?(gameId: string): unknown;
  /** Sets the session that log lines belong to. */
  setStreamingSession(sessionId: string | null): void;
  clock: Clock;
  log: Log;
}

/** Aborts a go-live with this failure. */
class Refused extends Error {
  /**
   * Carries the failure whole, so that runLiveConnect can return its code and words. Other errors
   * become CONNECT_ERROR.
   */
  constructor(readonly failure: Failure) {
    super(failure.message);
  }
}
/**
 * Write "return refuse(...)" where the check must narrow a type for the lines after it; a bare
 * call of this constant doesn't do that for TypeScript.
 */
const refuse = (failure: Failure): never => {
  throw new Refused(failure);
};

/** Turns a signed-in streamer's choices into a running live session, and ends it again. */
export function createGoLive(deps: Dependencies) {
  const { manager, service, games, lists, settings, pages, stopSession, clock, log } = deps;
  // The go-live under way, or null. An attempt compares itself with it to learn whether it was
  // called off, since a newer one may have taken its place.
  let running: Attempt | null = null;

  async function runLiveConnect(input: LiveConnectRequest): Promise<IpcResult<{ status: 'connected' }>> {
    if (running) return fail('CONNECT_IN_PROGRESS', GAME_FAILURES.goLiveRunning);
    const attempt = new Attempt();
    // Set before the first await, so that a second call can't slip past the check above.
    running = attempt;
    if (input.gameId) deps.startGameServer?.(input.gameId);
    try {
      pages.offline.holdForLive();
      await connectToLive(input, attempt);
      pages.offline.liveStarted();
      return ok({ status: 'connected' });
    } catch (error) {
      // Once it was called off, the pages may belong to the next go-live.
      if (running === attempt) pages.offline.endLive();
      if (error instanceof Refused) return error.failure;
      return fail('CONNECT_ERROR', errorText(error, LIVE_FAILURES.failed));
    } finally {
      // A go-live that was called off must not clear the entry of its successor.
      if (running === attempt) running = null;
    }
  }

  async function connectToLive(input: LiveConnectRequest, attempt: Attempt): Promise<void> {
    const { platform, handle, gameId = null } = input;
    // Started here but awaited only after the mod is set up, so that the pages load while the rest
    // goes on.
    const overlays = Promise.all([pages.lucky.load(), pages.streamOverlays.load()]);
    const ahead = readAhead(Object.values(lists), gameId);
    // Without a game there is nothing to look up, and an empty command list stands in so that the
    // checks below pass.
    const [game, commands] = await attempt.step(
      Promise.all([
        gameId ? games.find(gameId) : null,
        gameId ? games.loadCommands(gameId) : ok({ commands: [] }),
        ahead.read(),
        readSettings(),
      ]),
    );
    // Of the lists, only the rules can refuse a go-live, and only when a game was chosen. The
    // others may fail and follow later.
    const noRules = gameId ? ahead.failureOf(lists.mappings) : null;
    if (noRules) refuse(wordedFailure(noRules, 'FETCH_ERROR', LIVE_FAILURES.rulesMissing));
    if (!commands.ok) return refuse(wordedFailure(commands, 'FETCH_ERROR', LIVE_FAILURES.commandsMissing));
    if (game && !game.ok) return refuse(game);
    // Comes after the refusals above, so that a go-live that can't work leaves the earlier session
    // running.
    await endEarlierSession();

    const started = await startSession({ gameId, deviceId: `desktop_${clock.now()}`, platform }, attempt);
    const sessionId = started.session.id;
    // From here on a session is open at the service, so a step that can fail belongs inside this
    // try; otherwise nothing would stop the session.
    try {
      // Clears the state of the previous session, since initialiseMod leaves it untouched when it
      // has no game or no token.
      manager.modAuthState = 'n/a';
      await initialiseMod(game?.data ?? null, started, attempt);
      if (game) await attempt.step(games.prepareKeyboard(game.data));
      const [lucky, streamOverlays] = await attempt.step(overlays);
      await attempt.step(ahead.read());
      // The promise is kept and awaited two lines later, so that ahead.catchUp() runs right after
      // the connection has begun instead of after the platform's answer. emptyLiveConfig comes
      // first in the object, so the members after it replace its defaults.
      const connecting = manager.connect(
        {
          ...emptyLiveConfig(handle, platform),
          gameId,
          engine: game?.data.engine ?? null,
          commands: commands.data.commands,
          ...ahead.config(),
          lucky,
          streamOverlays,
        },
        sessionId,
      );
      ahead.catchUp();
      await attempt.step(connecting);
      pages.lucky.refreshIfStale();
      pages.streamOverlays.refreshIfStale();
      deps.setStreamingSession(sessionId);
      await attempt.step(service.patch(sessionPath(sessionId, 'status'), { status: 'active' }));
      // The broadcast may have ended meanwhile.
      if (manager.sessionId !== sessionId) throw new Error(manager.status.message);
      manager.notifyStatus();
      deps.pushBannerActiveGame('connect');
    } catch (error) {
      // The manager may have let go of this session already, or hold a newer one that must stay
      // connected. The session at the service is stopped in either case.
      if (manager.sessionId === sessionId) manager.disconnect();
      await stopSession(sessionId);
      throw error;
    }
  }

  /** The settings apply as soon as they arrive, so that a change made meanwhile keeps its newer value. */
  async function readSettings(): Promise<void> {
    // No failed read refuses the go-live; only the one for TTS is logged here.
    const [tts] = await Promise.all([
      settings.tts.read(),
      settings.soundboard.read(),
      settings.jumpscares.read(),
    ]);
    if (tts.ok) return;
    const { enabled: ttsEnabled } = manager.ttsSettings;
    log('warn', 'Live: TTS settings unavailable at go-live, keeping current', { code: tts.code, ttsEnabled });
  }

  async function startSession(body: object, attempt: Attempt): Promise<StartedSession> {
    // Kept apart from the attempt, because calling the attempt off ends only the wait and not the
    // request. The late answer is then still at hand, with the id of the session to stop.
    const request = service
      .post<StartedSession>('/api/sessions/start', body)
      .then((answer) => withMembers(['session'], answer));
    const answer = await attempt.step(request).catch((error) => {
      // The service may still open the session; nobody is left to use it.
      void request.then((late) => (late.ok ? stopSession(late.data.session.id) : undefined));
      throw error;
    });
    if (answer.ok) return answer.data;
    return refuse(wordedFailure(answer, 'SESSION_START_FAILED', sessionRefusedLine(answer.message)));
  }

  // Without a game or a token the mod is left out and the go-live continues. Otherwise the outcome
  // of the handshake is stored, even a failed one. The manager is written to only after the step,
  // so an attempt called off during the handshake changes nothing here.
  async function initialiseMod(
    game: LiveGame | null,
    started: StartedSession,
    attempt: Attempt,
  ): Promise<void> {
    if (!game) return log('info', 'Mod: feature-only mode (no gameId) — skipping /init');
    const issued = issuedCredentials(started);
    const { engine, id: gameId } = game;
    if (!issued) return log('info', 'Mod: no mod token issued — skipping /init', { engine, gameId });
    const { auth, state } = await attempt.step(deps.handshake(game, issued, 'go-live'));
    manager.setModAuth(auth);
    manager.modAuthState = state;
  }

  async function endEarlierSession(): Promise<void> {
    const { sessionId } = manager;
    if (!sessionId) return;
    manager.disconnect();
    await stopSession(sessionId);
  }

  /** Ends the live session, and a go-live that is still on its way. */
  async function endLive(): Promise<IpcResult<{ success: true }>> {
    // Both lines run before anything is awaited: the next go-live can start at once, and the
    // cancelled one sees that it is no longer current and leaves the offline pages alone.
    running?.cancel();
    running = null;
    // Read before disconnect(), after which the manager may no longer know the id.
    const { sessionId } = manager;
    manager.disconnect();
    pages.offline.endLive();
    manager.modAuthState = 'n/a';
    if (sessionId) await stopSession(sessionId);
    return ok({ success: true });
  }

  return { runLiveConnect, endLive };
}

export type GoLive = ReturnType<typeof createGoLive>;
