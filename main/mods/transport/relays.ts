import { keyedLimit } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { Failure } from '#shared/result.ts';
import { errorText, fail, ok } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { CONNECTIONS_PER_ORIGIN } from '../../service/connections.ts';
import { withMembers } from '../../service/with-members.ts';
import type { EngineHost } from '../engine-host.ts';
import { createAnswerLimit, SilenceError } from './answer-limit.ts';
import type { ModCommand } from './command-transport.ts';
import type { ModResult } from './mod-bridge.ts';
import type { CommandParams } from './signature.ts';
import type { ApiRelay, OutboundRelay } from './transports.ts';

const OUTBOUND_TIMEOUT_MS = 7000;

/**
 * Hosted games get their commands at a local port. Another program that listens there must not get the viewers' data.
 */
export function refuseForeignPort(
  { hostedGames }: Pick<EngineHost, 'hostedGames'>,
  webhookUrl: string | null | undefined,
): Failure | null {
  if (!webhookUrl || !URL.canParse(webhookUrl)) return null;
  const port = Number(new URL(webhookUrl).port);
  const state = hostedGames?.portState(port);
  if (state === 'ours') return null;
  const reason =
    state === 'taken' ? fillParams(GAME_FAILURES.portTaken, { port }) : GAME_FAILURES.notResponding;
  return fail('WEBHOOK_ERROR', reason);
}

/** Webhook games and hosted games: the command has a web address of its own. */
export function createOutboundRelay(host: Pick<EngineHost, 'fetch'>, clock: Clock) {
  const inTurn = keyedLimit(CONNECTIONS_PER_ORIGIN);
  const answerWithin = createAnswerLimit(clock);

  async function request({ origin, href }: URL, method: string): Promise<ModResult> {
    try {
      return await answerWithin(origin, OUTBOUND_TIMEOUT_MS, async (signal) => {
        const response = await host.fetch(href, { method, signal });
        const message = (await response.text()) || (response.ok ? 'OK' : `HTTP ${response.status}`);
        return ok({ success: response.ok, message, resultCode: response.status });
      });
    } catch (error) {
      // A game that hangs must not get everything at once when it goes on.
      if (error instanceof SilenceError) inTurn.giveUp(origin, error);
      throw error;
    }
  }

  return async (
    { method }: OutboundRelay,
    { webhookUrl, params, isOver }: Pick<ModCommand, 'webhookUrl' | 'params' | 'isOver'>,
  ): Promise<ModResult> => {
    if (!webhookUrl || !URL.canParse(webhookUrl)) return fail('WEBHOOK_ERROR', GAME_FAILURES.noAddress);
    const url = new URL(webhookUrl);
    for (const [name, value] of Object.entries(params ?? {})) url.searchParams.set(name, value);
    const send = async () =>
      isOver?.() ? fail('WEBHOOK_ERROR', GAME_FAILURES.sessionOver) : request(url, method);
    return inTurn(url.origin, send).catch((error) => fail('WEBHOOK_ERROR', errorText(error)));
  };
}

/** Games that only the service reaches. */
export async function relayApiRoute(
  host: Pick<EngineHost, 'apiPost'>,
  { route }: ApiRelay,
  gameId: string | null | undefined,
  command: string,
  params: CommandParams,
): Promise<ModResult> {
  if (!host.apiPost) {
    return fail('UNSUPPORTED_TRANSPORT', 'This host has no API session to relay api-route commands.');
  }
  return withMembers(['success'], await host.apiPost(route, { gameId, command, params }));
}
