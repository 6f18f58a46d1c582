/*
 * Checks what becomes of a running stream, and of the account behind it, when the streamer leaves
 * or tries to. Every test takes a desk from `liveDesk`, goes live, and then logs out or follows an
 * impersonation link. The outcome is read from the sessions and requests that `control` holds and
 * from what `getMe` answers.
 */
import { expect, test } from 'vitest';
import { FRESH_LOGIN } from '#local-service/index.ts';
import { until } from '../harness/app.ts';
import { answerQuestion } from '../harness/dialogs.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

type Desk = Awaited<ReturnType<typeof liveDesk>>;

/**
 * Confirms the question in the window once the start that carries the link has ended. A refused
 * token gets the same question first, so the refusal shows only after this returns.
 */
async function followLink({ start, screen }: Desk, token: string): Promise<void> {
  await start(`kelvori://impersonate?token=${token}`).ended;
  await answerQuestion(screen, 'Switch account?', 'Switch account');
}

test.each<[string, (desk: Desk) => Promise<unknown>]>([
  ['a log-out', ({ ask }) => ask('logout')],
  ['a switch of accounts', (desk) => followLink(desk, desk.control.token(FRESH_LOGIN.email))],
])('%s in the middle of a combo leaves its units in the ledger and no session open', async (_, leave) => {
  const desk = await liveDesk();
  const { control } = desk;
  await desk.goLive();
  const [session] = control.openSessions;
  const user = { id: '1', handle: 'ana', displayName: 'Ana', avatar: null };
  const value = { amount: 1, unit: 'diamonds' };
  control.relay.send('gift', { giftId: 'x', repeatCount: 7, repeatEnd: false, activityId: 'a', value, user });
  // The gift has `repeatEnd: false`, so the combo is still open here. Without this wait the
  // leaving could overtake the gift, and there would be no 7 units to report.
  await until('the combo', async () => JSON.stringify(await desk.ask('getLiveStats')).includes('"gifts":7'));

  await leave(desk);
  // `session` was taken from the list before the leaving, because by now the list has to be empty.
  await until('the report', () => session?.reported.size === 1 && !control.openSessions.length);
  const report = control.requests.find(({ path }) => path.endsWith('/gift-events'));
  expect(report?.body).toMatchObject({ events: [{ units: 7 }] });
});

test('a heartbeat that is answered after a switch of accounts doesn’t bring the first one back', async () => {
  const desk = await liveDesk();
  const { control, ask } = desk;
  // The promise below runs its callback at once, so `answer` is the real resolver before anything
  // can call it.
  let answer = () => {};
  const heldBy = new Promise<void>((resolve) => {
    answer = resolve;
  });
  control.fault('POST /api/presence/heartbeat', { done: true, heldBy });
  await desk.goLive();
  // `body ?? ''` is there for requests without a body: `JSON.stringify(undefined)` gives no string
  // to search.
  await until('a heartbeat in mid-stream', () =>
    control.requests.some(({ body }) => JSON.stringify(body ?? '').includes('live_streaming')),
  );
  await followLink(desk, control.token(FRESH_LOGIN.email));
  const isFresh = async () => JSON.stringify(await ask('getMe')).includes(FRESH_LOGIN.email);
  await until('the other account', isFresh);
  answer();
  // One more round trip after the late answer gives the application time to act on it, so the
  // check below judges the state afterwards.
  await isFresh();
  expect(await isFresh()).toBe(true);
});

test('a refused link ends no stream', async () => {
  const desk = await liveDesk();
  await desk.goLive();
  await followLink(desk, 'ended');
  await answerQuestion(desk.screen, 'Account not switched', 'Close');
  expect(await desk.ask('getMe')).toMatchObject({ ok: true });
  expect(desk.control.openSessions).toHaveLength(1);
});
