import { keyedLimit } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { Failure } from '#shared/result.ts';
import { CodedError, fail, ok, toFailure } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { createAnswerLimit } from '../../service/answer-limit.ts';
import { CONNECTIONS_PER_ORIGIN } from '../../service/connections.ts';
import { withMembers } from '../../service/with-members.ts';
import type { EngineHost } from '../engine-host.ts';
import type { ModCommand } from './command-transport.ts';
import type { ModResult } from './mod-bridge.ts';
import type { CommandParams } from './signature.ts';
import type { ApiRelay, OutboundRelay } from './transports.ts';

const OUTBOUND_TIMEOUT_MS = 7000;
/** A game that loads a level stands still, and then goes on with what waits. */
const SILENCE_LIMIT_MS = 20_000;
/** An error page, which has no words for a streamer. */
const PAGE_RE = /^\s*</;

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

  const request = ({ origin, href }: URL, method: string): Promise<ModResult> =>
    answerWithin(origin, OUTBOUND_TIMEOUT_MS, async (signal) => {
      const response = await host.fetch(href, { method, signal });
      const { ok: success, status: resultCode } = response;
      const text = await response.text();
      const message = success ? text || 'OK' : (!PAGE_RE.test(text) && text) || `HTTP ${resultCode}`;
      return ok({ success, message, resultCode });
    });

  return async (
    { method }: OutboundRelay,
    { webhookUrl, params, isOver }: Pick<ModCommand, 'webhookUrl' | 'params' | 'isOver'>,
  ): Promise<ModResult> => {
    if (!webhookUrl || !URL.canParse(webhookUrl)) return fail('WEBHOOK_ERROR', GAME_FAILURES.noAddress);
    const url = new URL(webhookUrl);
    for (const [name, value] of Object.entries(params ?? {})) url.searchParams.set(name, value);
    const askedAt = clock.now();
    const send = async () => {
      if (isOver?.()) throw new CodedError('SESSION_OVER', GAME_FAILURES.sessionOver);
      // A game that hangs must not get everything at once when it goes on.
      if (answerWithin.silentFor(url.origin, askedAt) >= SILENCE_LIMIT_MS) {
        throw new Error(fillParams(GAME_FAILURES.noAnswer, { count: SILENCE_LIMIT_MS / 1000 }));
      }
      return request(url, method);
    };
    return inTurn(url.origin, send).catch((error) => toFailure(error, 'WEBHOOK_ERROR'));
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
