/*
 * Delivers a command to a Minecraft game by one of two ways and turns the outcome into a
 * `ModResult`. A remotely hosted game goes through the service with shortened values; a server
 * with the current setup gets a console line over RCON, and the first line of its reply decides
 * between success and failure. A null instead of a promise means that neither way applies to the
 * game.
 */
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { cutUnits } from '#shared/text.ts';
import { fillParams } from '#shared/text-key.ts';
import { getGameRuntime } from '../mods/game-registry.ts';
import type { SpecialDelivery } from '../mods/transport/command-routing.ts';
import type { ModResult } from '../mods/transport/mod-bridge.ts';
import type { CommandParams } from '../mods/transport/signature.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { confirmed } from '../service/with-members.ts';
import { MAX_COMMAND_BYTES } from './server/rcon-packet.ts';
import type { ServerStore } from './store.ts';
import { isV2Config } from './store.ts';

const MAX_PARAM_CHARS = 200;

const delivered = (message: string): ModResult => ok({ success: true, message, resultCode: 0 });

/** The console line of a command. Where it is too long for one packet, the longest values are shortened. */
export function formatKvrCommand(code: string, params: CommandParams): string {
  if (!Object.keys(params).length) return `kvr ${code}`;
  const longest = Math.max(...Object.values(params).map((value) => value.length));
  // One limit holds for all values and falls by one each round, so short values stay whole until
  // the long ones are down to their length. A character takes at least one byte, so starting above
  // the packet's size would be wasted.
  for (let length = Math.min(longest, MAX_COMMAND_BYTES); ; length--) {
    const values = Object.entries(params).map(([key, value]) => [key, cutUnits(value, length)]);
    const line = `kvr ${code} ${JSON.stringify(Object.fromEntries(values))}`;
    // At zero nothing is left to shorten, so the line is returned whatever its size; the loop
    // would not end otherwise.
    if (length === 0 || Buffer.byteLength(line) <= MAX_COMMAND_BYTES) return line;
  }
}

export function parseKvrReply(reply: string): ModResult {
  const line = reply.trim().split('\n', 1)[0]?.trim() ?? '';
  // The space after "ok" matters: 'ok spawned' gives the message 'spawned', while 'okay' falls
  // through to the odd replies.
  if (line === 'ok' || line.startsWith('ok ')) return delivered(line.slice('ok'.length).trim() || 'ok');
  const failed = (message: string) => fail('MOD_COMMAND_FAILED', message);
  if (line.startsWith('error:'))
    return failed(line.slice('error:'.length).trim() || MINECRAFT_FAILURES.commandFailed);
  return failed(line ? fillParams(MINECRAFT_FAILURES.oddReply, { reply: line }) : MINECRAFT_FAILURES.noReply);
}

interface Dependencies {
  service: Pick<ServiceClient, 'post'>;
  getServerConfig: ServerStore['getServerConfig'];
  sendRconCommand(gameId: string, command: string, isOver?: () => boolean): Promise<IpcResult<string>>;
}

/** Hosted games get their commands from the service, current servers over RCON. Older servers have a mod. */
export function createMinecraftDelivery(deps: Dependencies): SpecialDelivery {
  async function sendRemoteMinecraftCommand(gameId: string, command: string, given: CommandParams) {
    const params = Object.fromEntries(
      Object.entries(given).map(([key, value]) => [key, cutUnits(value, MAX_PARAM_CHARS)]),
    );
    const answer = confirmed(await deps.service.post('/api/minecraft/dispatch', { gameId, command, params }));
    if (answer.ok) return delivered('Sent');
    // Only this code is translated, into a request to join first. Other failures keep the
    // service's code.
    return answer.code === 'NOT_PLAYING' ? fail('MOD_UNREACHABLE', MINECRAFT_FAILURES.joinFirst) : answer;
  }

  async function sendMinecraftRconCommand(
    gameId: string,
    command: string,
    params: CommandParams,
    isOver?: () => boolean,
  ) {
    const reply = await deps.sendRconCommand(gameId, formatKvrCommand(command, params), isOver);
    if (reply.ok) return parseKvrReply(reply.data);
    // An ended session keeps its code, so callers can tell it from a server that couldn't be
    // reached.
    return reply.code === 'SESSION_OVER' ? reply : fail('MOD_UNREACHABLE', reply.message);
  }

  return (engine, gameId, command, params, isOver) => {
    if (engine !== 'minecraft') return null;
    // Hosting is checked first, so a remote game is never judged by a stored server config.
    if (getGameRuntime(gameId)?.engineConfig?.hosting === 'remote') {
      return sendRemoteMinecraftCommand(gameId, command, params);
    }
    return isV2Config(deps.getServerConfig(gameId))
      ? sendMinecraftRconCommand(gameId, command, params, isOver)
      : null;
  };
}
