/*
 * Sends a ticket message through a service that accepts it but fails each read that follows.
 */
import { expect, test } from 'vitest';
import { fail, ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { ticketChannels } from './tickets.ts';

test('a message that is stored counts as sent, also when the ticket can no longer be read', async () => {
  const clock = virtualClock();
  const asked: string[] = [];
  const service = {
    async get(path: string) {
      asked.push(`GET ${path}`);
      return fail('NETWORK_ERROR', 'fetch failed');
    },
    async post(path: string) {
      asked.push(`POST ${path}`);
      return ok({ success: true }) as never;
    },
  };
  const channels = ticketChannels({ service, uploads: {} as never, clock });
  // Not awaited yet: the retries wait on the virtual clock, which moves only with the `advance`
  // below.
  const answer = channels.ADD_TICKET_MESSAGE({ ticketId: 'a/b', body: 'Hello' });
  await clock.advance(1000);
  expect(await answer).toEqual(ok(null));
  const read = 'GET /api/tickets/a%2Fb';
  // The message is posted once, and only the read is repeated, three tries in all.
  expect(asked).toEqual(['POST /api/tickets/a%2Fb/messages', read, read, read]);
});
