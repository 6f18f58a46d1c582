import { randomUUID } from 'node:crypto';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { ModAction } from '#shared/games/catalogue.ts';
import { isHostedEngine } from '#shared/games/game-identity.ts';
import { fail, ok } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { EngineHost } from '../engine-host.ts';
import type { ModHealth } from './dispatch-ack.ts';
import { awaitDispatcherAck, createHealthPoll } from './dispatch-ack.ts';
import type { ModResult } from './mod-bridge.ts';
import { createModBridge } from './mod-bridge.ts';
import { createOutboundRelay, refuseForeignPort, relayApiRoute } from './relays.ts';
import type { CommandParams, ModAuth } from './signature.ts';
import { buildEnvelope } from './signature.ts';
import type { LocalBridge } from './transports.ts';
import { ENGINE_TRANSPORTS } from './transports.ts';

const REPLAY_WINDOW_MS = 30_000;
const COMMAND_TIMEOUT_MS = 20_000;
const PROBE_TIMEOUT_MS = 2000;
const DISPATCH_ID_PARAM = '__kvrDispatchId';
/** Its mod takes commands in one mode of the game only. */
const MODE_RESTRICTED_GAMES = ['shelves-and-sorcery', 'game-shelves-and-sorcery'];

export interface ModCommand {
  /** The command's code. */
  command: string;
  engine?: string;
  params?: CommandParams | null;
  gameId?: string | null;
  /** Without credentials the command goes out unsigned. */
  auth?: Pick<ModAuth, 'modToken' | 'actionMap'> | null;
  /** The command's own address, for games that have one. */
  webhookUrl?: string | null;
  port?: number;
  /** Wait until the game has taken the command, not only its mod. */
  awaitDequeue?: boolean;
  /** A command that is sent again keeps its id, so that the mod runs it once. */
  dispatchId?: string;
  /** Asked when a command that had to wait is about to go out: nothing reaches a game after its session. */
  isOver?(): boolean;
}

/** What black-box games with a file inbox offer; the engine itself lives with its handler. */
export interface GameInbox {
  dispatch(gameId: string | null | undefined, command: string, params: CommandParams): Promise<ModResult>;
  health(gameId: string | null | undefined): Promise<ModResult<ModHealth>>;
}

/** All communication with a game's mod. Nothing here throws. */
export interface ModTransport {
  initMod(engine: string, modToken: string, actionMap: ModAction[], port?: number): Promise<ModResult>;
  sendModCommand(command: ModCommand): Promise<ModResult>;
  checkModHealth(engine?: string, port?: number, gameId?: string | null): Promise<ModResult<ModHealth>>;
  getModStatus(engine?: string, port?: number): Promise<ModResult>;
}

interface Dependencies {
  host: Pick<EngineHost, 'fetch' | 'apiPost' | 'log' | 'hostedGames'>;
  clock?: Clock;
  inbox: GameInbox;
}

export function createModTransport({ host, clock = realClock, inbox }: Dependencies): ModTransport {
  const requestMod = createModBridge(host, clock);
  const acks = { pollHealth: createHealthPoll(requestMod), clock, untaken: new Map<string, number>() };
  const relayOutboundUrl = createOutboundRelay(host, clock);
  const baseUrl = ({ pathPrefix, defaultPort }: LocalBridge, port = defaultPort) =>
    `http://127.0.0.1:${port}${pathPrefix}`;

  const unsigned = new Set<string>();
  /** Logged once for each game: the commands of a busy stream would push everything else out of the session log. */
  function noteUnsigned(engine: string, gameId: string | null): void {
    const game = gameId ?? engine;
    if (unsigned.has(game)) return;
    unsigned.add(game);
    host.log('warn', 'Mod: sending unsigned commands', { engine, gameId });
  }

  async function sendToBridge(address: string, engine: string, order: ModCommand): Promise<ModResult> {
    const { command, gameId, auth, awaitDequeue = true, dispatchId = randomUUID() } = order;
    if (gameId && MODE_RESTRICTED_GAMES.includes(gameId)) {
      const state = await requestMod(address, '/state', { timeoutMs: PROBE_TIMEOUT_MS });
      if (!state.ok) return state;
      if ((state.data as { eligible?: unknown } | null)?.eligible !== true) {
        return fail('MOD_MODE_RESTRICTED', GAME_FAILURES.onlyCasualMode);
      }
    }
    const params = { ...order.params, [DISPATCH_ID_PARAM]: dispatchId };
    const body = auth ? buildEnvelope(command, params, auth, clock.now()) : { command, ...params };
    if (!body) return fail('UNKNOWN_COMMAND', fillParams(GAME_FAILURES.unknownCommand, { command }));
    if (!auth) noteUnsigned(engine, gameId ?? null);
    const accepted = await requestMod(address, '/command', {
      method: 'POST',
      body,
      timeoutMs: COMMAND_TIMEOUT_MS,
    });
    return awaitDequeue ? awaitDispatcherAck(acks, address, dispatchId, accepted) : accepted;
  }

  return {
    async initMod(engine, token, actionMap, port) {
      const transport = ENGINE_TRANSPORTS.get(engine);
      if (transport?.kind !== 'localhost-http') return ok({ initialized: true });
      const body = { token, actionMap, replayWindowMs: REPLAY_WINDOW_MS };
      const address = baseUrl(transport, port);
      return requestMod(address, '/init', { method: 'POST', body, timeoutMs: COMMAND_TIMEOUT_MS });
    },

    async sendModCommand(order) {
      const { command, engine = 'unity', gameId, webhookUrl, port } = order;
      const params = order.params ?? {};
      const transport = ENGINE_TRANSPORTS.get(engine);
      if (transport?.kind === 'localhost-http') return sendToBridge(baseUrl(transport, port), engine, order);
      if (transport?.kind === 'game-inbox') return inbox.dispatch(gameId, command, params);
      if (transport?.target === 'outbound-url') {
        const refusal = isHostedEngine(engine) && refuseForeignPort(host, webhookUrl);
        return refusal || relayOutboundUrl(transport, order);
      }
      if (transport?.target === 'api-route') return relayApiRoute(host, transport, gameId, command, params);
      return fail(
        'UNSUPPORTED_ENGINE',
        'Keyboard-engine commands must use the keyboard dispatcher, not sendModCommand.',
      );
    },

    async checkModHealth(engine = 'unity', port, gameId) {
      const transport = ENGINE_TRANSPORTS.get(engine);
      if (transport?.kind === 'localhost-http') {
        const health = await requestMod(baseUrl(transport, port), '/health', {
          timeoutMs: PROBE_TIMEOUT_MS,
        });
        return health as ModResult<ModHealth>;
      }
      if (transport?.kind === 'game-inbox') return inbox.health(gameId);
      // There is nothing on this machine to check: such games count as reachable until a command fails.
      const modVersion = transport === null ? 'local' : 'cloud';
      return ok({ modVersion, playerName: 'N/A', worldName: 'N/A', serverRunning: true });
    },

    async getModStatus(engine = 'unity', port) {
      const transport = ENGINE_TRANSPORTS.get(engine);
      if (transport?.kind === 'localhost-http')
        return requestMod(baseUrl(transport, port), '/status', { timeoutMs: PROBE_TIMEOUT_MS });
      return ok({ inWorld: true, playerCount: 0, playerPosition: null });
    },
  };
}
