/*
 * Takes a streamer from a connect request to a running session: loads the game, gifts and sounds,
 * ends an earlier session, opens a new one at the service, tries the mod handshake, connects the
 * manager and marks the session active. The waits for loading, opening, handshake and connection
 * race against cancellation, so ending the live session also breaks off a start that is under way.
 * Refusals travel as exceptions and become failure answers in the outermost call. Once a session
 * is open, a later failure stops it again.
 */
import type { AudioUpload, CatalogGame, GameCommand, ModCredentials } from '#shared/catalogue.ts';
import type { Clock } from '#shared/clock.ts';
import type { LiveConnectRequest } from '#shared/live/events.ts';
import type { Log } from '#shared/log.ts';
import type { Failure, IpcResult } from '#shared/result.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import type { Catalogue } from '../app/catalogue.ts';
import type { ServiceClient } from '../app/service-client.ts';
import type { ModTransport } from '../mods/transport/command-transport.ts';
import { modStateAfterFailure } from '../mods/transport/credentials.ts';
import { toActionMap } from '../mods/transport/signature.ts';
import { CONNECTION_CANCELLED } from './connectors/connector.ts';
import type { GiftCatalog } from './gift-catalogue.ts';
import type { LiveConfig } from './live.ts';
import { emptyLiveConfig } from './live.ts';
import type { LiveManager } from './live-manager.ts';

interface Dependencies {
  manager: LiveManager;
  service: Pick<ServiceClient, 'get' | 'post' | 'patch'>;
  catalogue: Pick<Catalogue, 'getCatalog'>;
  getLiveGiftCatalog(): Promise<IpcResult<GiftCatalog>>;
  initMod: ModTransport['initMod'];
  getGamePort(gameId: string): number | undefined;
  /** The session that log lines belong to. */
  setStreamingSession(sessionId: string | null): void;
  clock: Clock;
  log: Log;
}

/**
 * The credentials are optional: a session can open without them, and the handshake is then
 * skipped.
 */
type StartedSession = { session: { id: string } } & Partial<ModCredentials>;
/**
 * loadGame refuses a game without an engine before it casts to this type.
 */
type LiveGame = CatalogGame & { engine: string };

/** Ends a go-live with this answer. */
class Refused extends Error {
  constructor(readonly failure: Failure) {
    super(failure.message);
  }
}
/**
 * The never type keeps refusals out of the caller's inferred return type, so loadGame still yields
 * just the loaded game.
 */
const refuse = (code: string, message: string): never => {
  throw new Refused(fail(code, message));
};

/** One go-live. Ending it counts at once, wherever the sequence is waiting. */
class Attempt {
  private cancelled = false;
  private reject: (error: Error) => void = () => {};
  /**
   * The executor runs at once, so reject is the real function before the constructor's body
   * starts. The order of the fields matters: if reject were declared below, its initialiser would
   * overwrite the captured function and cancel() would reject nothing.
   */
  private readonly cancellation = new Promise<never>((_, reject) => {
    this.reject = reject;
  });

  constructor() {
    // Without a handler, a cancel at a moment when no step is racing would surface as an unhandled
    // rejection.
    this.cancellation.catch(() => {});
  }

  cancel(): void {
    this.cancelled = true;
    this.reject(new Error(CONNECTION_CANCELLED));
  }

  /** Waits for one step; fails as soon as the streamer has ended the go-live. */
  async step<T>(work: Promise<T>): Promise<T> {
    const result = await Promise.race([work, this.cancellation]);
    // If both promises have settled, the work wins the race because it comes first in the list.
    // The flag still fails the step then.
    if (this.cancelled) throw new Error(CONNECTION_CANCELLED);
    return result;
  }
}

/** Turns a signed-in streamer's choices into a running live session, and ends it again. */
export function createGoLive(deps: Dependencies) {
  const { manager, service, catalogue, clock, log } = deps;
  // The go-live under way, which also locks out a second one.
  let running: Attempt | null = null;

  async function runLiveConnect(input: LiveConnectRequest): Promise<IpcResult<{ status: 'connected' }>> {
    // Nothing is awaited between this check and the assignment below, so two calls can't both get
    // through.
    if (running) return fail('CONNECT_IN_PROGRESS', 'A live connection is starting.');
    const attempt = new Attempt();
    running = attempt;
    try {
      return await connectToLive(input, attempt);
    } catch (error) {
      if (error instanceof Refused) return error.failure;
      return fail('CONNECT_ERROR', errorText(error, 'Failed to connect'));
    } finally {
      // endLive may have cleared the lock already and a newer go-live may hold it. An older
      // attempt must not release that one.
      if (running === attempt) running = null;
    }
  }

  async function connectToLive(
    input: LiveConnectRequest,
    attempt: Attempt,
  ): Promise<IpcResult<{ status: 'connected' }>> {
    const { platform, handle, gameId = null } = input;
    // This comes before the earlier session is ended, so a refused game leaves that session
    // running. Only the game can refuse here; gifts and audio arrive as results that are checked
    // later.
    const [gameData, gifts, audio] = await attempt.step(
      Promise.all([
        gameId ? loadGame(gameId) : null,
        deps.getLiveGiftCatalog(),
        service.get<{ uploads: AudioUpload[] }>('/api/audio'),
      ]),
    );
    // This wait doesn't race against cancellation. A cancel that falls into it shows in the step
    // inside startSession, which then stops the session it has just asked for.
    await endEarlierSession();

    const started = await startSession({ gameId, deviceId: `desktop_${clock.now()}`, platform }, attempt);
    const sessionId = started.session.id;
    // From here on the service has an open session, so a failure in any step must stop it.
    try {
      // Reset before the handshake, so a start without a game doesn't keep showing the state of
      // the last one.
      manager.modAuthState = 'n/a';
      await attempt.step(initialiseMod(gameData?.game ?? null, started, attempt));
      // Without a game the engine is null and there are no rules or commands. Gifts or audio that
      // failed to load become empty lists and don't stop the go-live.
      const config: LiveConfig = {
        ...emptyLiveConfig(handle, platform),
        gameId,
        engine: gameData?.game.engine ?? null,
        gifts: gifts.ok ? gifts.data.gifts : [],
        aliases: (gifts.ok && gifts.data.aliases) || {},
        mappings: gameData?.mappings ?? [],
        commands: gameData?.commands ?? [],
        audioUploads: audio.ok ? audio.data.uploads : [],
      };
      await attempt.step(manager.connect(config, sessionId));
      deps.setStreamingSession(sessionId);
      await attempt.step(service.patch(sessionPath(sessionId, 'status'), { status: 'active' }));
      manager.notifyStatus();
      return ok({ status: 'connected' });
    } catch (error) {
      // The manager may not have taken on this session yet, or endLive may have left it and a
      // newer one may be running. Only a manager that still holds this id is disconnected.
      if (manager.sessionId === sessionId) leaveSession();
      await stopSession(sessionId);
      throw error;
    }
  }

  async function loadGame(gameId: string) {
    const id = encodeURIComponent(gameId);
    const [mappings, commands, catalog] = await Promise.all([
      service.get<{ mappings: TriggerMapping[] }>(`/api/user-trigger-mappings?gameId=${id}`),
      service.get<{ commands: GameCommand[] }>(`/api/games/${id}/commands`),
      catalogue.getCatalog(),
    ]);
    if (!mappings.ok) return refuse('FETCH_ERROR', 'Failed to load trigger mappings');
    if (!commands.ok) return refuse('FETCH_ERROR', 'Failed to load commands');
    if (!catalog.ok) return refuse('FETCH_ERROR', `Failed to load games list: ${catalog.message}`);
    const game = catalog.data.games.find((candidate) => candidate.id === gameId);
    if (!game) return refuse('GAME_NOT_FOUND', `Game ${gameId} not found`);
    if (!game.engine) return refuse('UNSUPPORTED_GAME', 'This game is not supported for live connections');
    return { game: game as LiveGame, mappings: mappings.data.mappings, commands: commands.data.commands };
  }

  async function startSession(body: object, attempt: Attempt): Promise<StartedSession> {
    // Kept apart from the raced step, because a cancel ends the waiting but not the request
    // itself.
    const request = service.post<StartedSession>('/api/sessions/start', body);
    const answer = await attempt.step(request).catch((error) => {
      // The service may still open the session; nobody is left to use it.
      void request.then((late) => (late.ok ? stopSession(late.data.session.id) : undefined));
      throw error;
    });
    if (answer.ok) return answer.data;
    return refuse('SESSION_START_FAILED', `Could not start streaming session: ${answer.message}`);
  }

  /** A mod that refuses, or isn't there, never keeps the streamer from going live. */
  async function initialiseMod(
    game: LiveGame | null,
    { modToken, actionMap }: StartedSession,
    attempt: Attempt,
  ) {
    if (!game) return log('info', 'Mod: feature-only mode (no gameId) — skipping /init');
    const { engine, id: gameId } = game;
    if (!modToken || !actionMap)
      return log('info', 'Mod: no mod token issued — skipping /init', { engine, gameId });
    const about = { engine, gameId, actionCount: actionMap.length };
    log('info', 'Mod: /init handshake starting', about);
    // The caller's step stops waiting on a cancel, but this function would run on. Failing here as
    // well keeps a cancelled go-live from writing its credentials into the manager.
    const handshake = await attempt.step(deps.initMod(engine, modToken, actionMap, deps.getGamePort(gameId)));
    if (handshake.ok) {
      manager.setModAuth({ gameId, modToken, actionMap: toActionMap(actionMap) });
      manager.modAuthState = 'ok';
      return log('info', 'Mod: /init handshake succeeded', about);
    }
    const { code, message } = handshake;
    manager.setModAuth(null);
    manager.modAuthState = modStateAfterFailure(code);
    log('error', 'Mod: /init handshake failed — falling back to unsigned', { ...about, code, message });
  }

  async function endEarlierSession(): Promise<void> {
    const { sessionId } = manager;
    if (!sessionId) return;
    leaveSession();
    await stopSession(sessionId);
  }

  function leaveSession(): void {
    manager.disconnect();
    deps.setStreamingSession(null);
  }

  async function stopSession(sessionId: string): Promise<void> {
    // A refused stop gives only a warning, so it neither replaces the error that led here nor
    // keeps a new session from starting.
    const stopped = await service.post('/api/sessions/stop', { sessionId });
    if (!stopped.ok)
      log('warn', 'Live: could not stop the streaming session', { sessionId, code: stopped.code });
  }

  /** Ends the live session, and a go-live that is still on its way. */
  async function endLive(): Promise<IpcResult<{ success: true }>> {
    // The cancel fails the pending step, and clearing the lock lets the next go-live begin without
    // waiting for the old one to clean up.
    running?.cancel();
    running = null;
    // Taken before the manager disconnects, so that the stop request doesn't depend on what
    // disconnecting leaves behind.
    const { sessionId } = manager;
    leaveSession();
    manager.modAuthState = 'n/a';
    if (sessionId) await stopSession(sessionId);
    return ok({ success: true });
  }

  return { runLiveConnect, endLive };
}

const sessionPath = (sessionId: string, rest: string) =>
  `/api/sessions/${encodeURIComponent(sessionId)}/${rest}`;

export type GoLive = ReturnType<typeof createGoLive>;
