import type { GameCommandOutcome, GameCommandRequest } from '#shared/channels/games.ts';
import type { Log } from '#shared/log.ts';
import { fillPlaceholders } from '#shared/placeholders.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import { engineOfGame, getGamePort } from '../game-registry.ts';
import { mergeCommandParams } from './command-params.ts';
import type { ModCommand, ModTransport } from './command-transport.ts';
import type { ModAuthHolder, ModCredentialsService } from './credentials.ts';
import { RECOVERABLE_HMAC_CODES, shouldPersistAuth } from './credentials.ts';
import type { ModResult } from './mod-bridge.ts';
import type { CommandParams, ModAuth } from './signature.ts';

const SAN_ANDREAS_SLUG = 'gta-san-andreas-definitive';
const TEST_VIEWER = 'Kelvori';

/** Delivers a command in another way than to a mod on this machine; null when the game has none. */
export type SpecialDelivery = (
  engine: string,
  gameId: string,
  command: string,
  params: CommandParams,
  isOver?: ModCommand['isOver'],
) => Promise<ModResult> | null;

export interface CommandHost extends ModAuthHolder {
  readonly connectedUsername: string | null;
}

interface Dependencies {
  mods: Pick<ModTransport, 'sendModCommand'>;
  credentials: ModCredentialsService;
  /** Minecraft servers take commands on their console or from the service. */
  special?: SpecialDelivery;
  log: Log;
}

/** San Andreas executes commands only while its window has the focus. */
const isFocusPausedSanAndreas = (engine: string, gameId: string | undefined) =>
  engine === 'gta' && gameId?.replace(/^game-/, '') === SAN_ANDREAS_SLUG;

/** Sends one command by hand, outside the live events: tests, and the play buttons of rules. */
export function createCommandRouting({ mods, credentials, special, log }: Dependencies) {
  async function send(input: GameCommandRequest, host: CommandHost): Promise<ModResult<GameCommandOutcome>> {
    const { gameId, command, webhookUrl } = input;
    const engine = input.engine || (gameId && engineOfGame(gameId));
    if (!engine) return fail('COMMAND_ERROR', `No engine or gameId provided (got: ${JSON.stringify(input)})`);

    const name = host.connectedUsername ?? TEST_VIEWER;
    const merged =
      input.fields == null ? input.params : mergeCommandParams({ fields: input.fields }, input.params);
    const viewer = { nickname: name, username: name, userPicture: '' };
    const params = Object.fromEntries(
      Object.entries(merged ?? {}).map(([key, value]) => [key, fillPlaceholders(value, viewer)]),
    );

    const stored = gameId && host.modAuth?.gameId === gameId ? host.modAuth : null;
    const persistAuth = shouldPersistAuth(host, gameId);
    log('info', 'Mod: sendGameCommand', {
      command,
      engine,
      inputGameId: gameId,
      modAuthGameId: host.modAuth?.gameId,
      useStoredAuth: Boolean(stored),
      modAuthState: host.modAuthState,
      persistAuth,
    });

    const elsewhere = gameId ? special?.(engine, gameId, command, params) : null;
    if (elsewhere) return (await elsewhere) as ModResult<GameCommandOutcome>;

    const paused = isFocusPausedSanAndreas(engine, gameId);
    const deliver = (auth: ModAuth | null) =>
      mods.sendModCommand({
        command,
        engine,
        params,
        gameId,
        auth,
        webhookUrl,
        port: getGamePort(gameId),
        awaitDequeue: !paused,
      });

    let result = await deliver(stored);
    if (!result.ok && gameId && RECOVERABLE_HMAC_CODES.includes(result.code)) {
      log('info', 'Mod: HMAC failure, attempting auto re-init', { gameId, reason: result.code, persistAuth });
      const fresh = await credentials.runModInit(gameId, host);
      if (fresh.ok) result = await deliver(fresh.auth);
    }
    if (!result.ok) return result;
    const { success, message, resultCode } = result.data as GameCommandOutcome;
    const queued = paused && message === 'queued';
    return ok({ success, message: queued ? 'Queued — switch back to GTA to run it.' : message, resultCode });
  }

  return (input: GameCommandRequest, host: CommandHost): Promise<ModResult<GameCommandOutcome>> =>
    send(input, host).catch((error) => fail('COMMAND_ERROR', errorText(error)));
}

export type SendGameCommand = ReturnType<typeof createCommandRouting>;
