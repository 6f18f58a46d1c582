import { isServiceFailure } from '#shared/account/service-failure.ts';
import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import type { ModCredentials } from '#shared/games/catalogue.ts';
import type { Log } from '#shared/log.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { confirmed } from '../../service/with-members.ts';

const STOP_TIMEOUT_MS = 10_000;
const REPEAT_STOP_MS = 15_000;

/** The service's answer to a session's start and to its change of game. */
export type StartedSession = { session: { id: string } } & Partial<ModCredentials>;

/** Null: the service issued nothing for this game. */
export const issuedCredentials = ({ modToken, actionMap }: StartedSession): ModCredentials | null =>
  modToken && actionMap ? { modToken, actionMap } : null;

export const sessionPath = (sessionId: string, rest: string): string =>
  `/api/sessions/${encodeURIComponent(sessionId)}/${rest}`;

interface Dependencies {
  service: Pick<ServiceClient, 'post'>;
  clock: Clock;
  log: Log;
}

/** An expired sign-in ends with the next log-in, as an outage does by itself. */
const mayPass = (code: string): boolean => code === 'UNAUTHORIZED' || isServiceFailure(code);

/**
 * Reports a session's end to the service, once, however many callers ask for it. While the service is unreachable or
 * nobody is signed in, it is retried in the background.
 */
export function createSessionStop({ service, clock, log }: Dependencies) {
  const tell = (sessionId: string) =>
    service.post('/api/sessions/stop', { sessionId }, { timeoutMs: STOP_TIMEOUT_MS }).then(confirmed);

  async function repeat(sessionId: string): Promise<void> {
    for (;;) {
      await wait(clock, REPEAT_STOP_MS);
      const answer = await tell(sessionId);
      if (answer.ok || !mayPass(answer.code)) return;
    }
  }

  async function stop(sessionId: string): Promise<void> {
    const answer = await tell(sessionId);
    if (answer.ok) return;
    const { code } = answer;
    log('warn', 'Live: could not stop the streaming session', { sessionId, code });
    if (mayPass(code)) void repeat(sessionId);
  }

  const stopped = new Map<string, Promise<void>>();
  return (sessionId: string): Promise<void> => {
    const stopping = stopped.get(sessionId) ?? stop(sessionId);
    stopped.set(sessionId, stopping);
    return stopping;
  };
}

export type StopSession = ReturnType<typeof createSessionStop>;
