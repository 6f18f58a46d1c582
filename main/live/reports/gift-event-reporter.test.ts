/*
 * Checks how a GiftEventReporter batches, retries and drops reports, on a virtual clock and with a
 * fake service. The answers are kept by session: one without an entry succeeds, so setting
 * answers.a starts a failure for session a and deleting it ends the failure. The posts record when
 * each batch went out and which records it held.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { GiftEventReporter } from './gift-event-reporter.ts';
import type { GiftReportRecord } from './gift-report.ts';

function reporter() {
  const clock = virtualClock(0);
  const posts: { at: number; session: string; ids: string[] }[] = [];
  const warnings: string[] = [];
  const answers: Record<string, ApiResult> = {};
  const gifts = new GiftEventReporter({
    clock,
    log: (_, message) => warnings.push(message),
    service: {
      async post<T>(path: string, body: unknown) {
        // The path is /api/sessions/<id>/gift-events, and its leading slash makes an empty first
        // part, so the id has index 3.
        const session = path.split('/')[3] ?? '';
        const { events } = body as { events: GiftReportRecord[] };
        posts.push({ at: clock.now(), session, ids: events.map(({ clientEventId }) => clientEventId) });
        return (answers[session] ?? ok({ rejected: [] })) as ApiResult<T>;
      },
    },
  });
  let made = 0;
  const enqueue = (sessionId: string, count = 1) => {
    for (let n = 0; n < count; n++)
      gifts.enqueue({ sessionId, clientEventId: `${++made}` } as GiftReportRecord);
  };
  const delivered = () => posts.flatMap(({ ids }) => ids);
  return { clock, posts, warnings, answers, gifts, enqueue, delivered };
}

test('reports go out together after two seconds, a full batch at once', async () => {
  const { clock, posts, enqueue } = reporter();
  enqueue('a', 2);
  await clock.advance(5000);
  enqueue('a', 120);
  await clock.advance(1);
  // The fiftieth of the 120 records starts a pass, and the other 70 join the queue while it runs.
  // The pass goes on until nothing is due, so even the last 20 don't wait two seconds.
  expect(posts.map(({ at, ids }) => [at, ids.length])).toEqual([
    [2000, 2],
    [5000, 50],
    [5000, 50],
    [5000, 20],
  ]);
});

test('one session’s failure is tried again ever more rarely, and holds up no other session', async () => {
  const { clock, posts, answers, enqueue, gifts } = reporter();
  answers.a = fail('DB_ERROR', 'no');
  enqueue('a');
  enqueue('b');
  await clock.advance(400_000);
  const times = (session: string) =>
    posts.filter((post) => post.session === session).map(({ at }) => at / 1000);
  // The pauses double from 2 to 32 seconds and then stay at 60. The tenth refusal, at 304, drops
  // the batch.
  expect(times('a')).toEqual([2, 4, 8, 16, 32, 64, 124, 184, 244, 304]);
  expect(times('b')).toEqual([2]);
  expect(gifts.pending).toBe(0);
});

test.each(['NETWORK_ERROR', 'SERVER_ERROR', 'SERVICE_UNAVAILABLE', 'UNAUTHORIZED'])(
  'however long there is only %s, no gift is lost, and the log stays short',
  async (code) => {
    const { clock, answers, enqueue, delivered, posts, warnings } = reporter();
    answers.a = fail(code, 'down');
    enqueue('a');
    await clock.advance(3_600_000);
    enqueue('a');
    posts.length = 0;
    delete answers.a;
    // No pause is longer than 60 seconds, so the next attempt falls within this time, whenever the
    // last one was.
    await clock.advance(60_000);
    expect(delivered()).toEqual(['1', '2']);
    expect(warnings).toHaveLength(1);
  },
);

test('an outage takes none of the ten attempts from a batch that the service can’t digest', async () => {
  const { clock, answers, enqueue, gifts, posts } = reporter();
  answers.a = fail('NETWORK_ERROR', 'down');
  enqueue('a');
  await clock.advance(600_000);
  posts.length = 0;
  answers.a = fail('INTERNAL_ERROR', 'no');
  await clock.advance(600_000);
  // The outage has already stretched the pauses to 60 seconds, but the count of refusals starts at
  // zero. Ten posts from 604 to 1144 seconds fit into the ten minutes.
  expect(posts).toHaveLength(10);
  expect(gifts.pending).toBe(0);
});

test.each([
  ['an ended sign-in', 'UNAUTHORIZED', 2],
  ['an unknown session', 'NOT_FOUND', 1],
])('after %s there are %3$i posts', async (_, code, count) => {
  const { clock, posts, answers, enqueue } = reporter();
  answers.a = fail(code, 'no');
  enqueue('a');
  // The first post goes out at 2000 and fails. A retry would be due at 4000, when the service
  // answers well again; NOT_FOUND drops the batch instead.
  await clock.advance(3000);
  delete answers.a;
  await clock.advance(60_000);
  expect(posts).toHaveLength(count);
});

test('the last flush doesn’t wait for a pause to end', async () => {
  const { clock, answers, enqueue, gifts, posts } = reporter();
  answers.a = fail('NETWORK_ERROR', 'down');
  enqueue('a');
  await clock.advance(50_000);
  const before = posts.length;
  delete answers.a;
  // After the attempt at 32 seconds the next is due at 64, so at 50 only a forced pass sends
  // anything.
  await gifts.flush();
  expect(posts).toHaveLength(before + 1);
  expect(gifts.pending).toBe(0);
});

test('when nothing gets through for long, the oldest reports give way', () => {
  const { enqueue, gifts, warnings } = reporter();
  // The first fifty are on their way.
  enqueue('a', 2051);
  // Fifty of the 2051 are being sent and don't count; of the 2001 left, one is dropped.
  expect(gifts.pending).toBe(2000);
  expect(warnings).toEqual(['GiftEvents: queue full, dropped oldest records']);
});
