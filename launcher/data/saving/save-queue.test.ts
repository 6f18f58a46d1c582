// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { notify } from '#launcher/kit/toast/notify.ts';
import { account, done } from '#launcher/testing/fixtures.ts';
import { renderPageHook, stubApi } from '#launcher/testing/render-page.tsx';
import { ok } from '#shared/result.ts';
import { authOpts, logOut } from '../account.ts';
import { serviceAnswered } from '../after-outage.ts';
import { IpcError } from '../ipc-error.ts';
import { expireSession, forgetAccountData, queryClient } from '../query-client.ts';
import { useInstallUpdate } from '../system.ts';
import { createSaveQueue, useSaveQueue } from './save-queue.ts';
import { heldWrites, pass } from './testing/held-writes.ts';

// Drives a save queue with fake timers and a service whose answers each test gives by hand. Edits
// go in through the queue, `service.sent` shows what left it and in which order, and the queue's
// state and the toast spy show what the user is told. Most tests mount a page that watches the
// queue, because a watched failure is shown there and an unwatched one becomes a toast. The later
// tests end the sign-in or the window while saves are waiting, under way or failed.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function setUp(oneChain = false) {
  const queue = createSaveQueue({ oneChain });
  const service = heldWrites<string>();
  const open = () => renderPageHook(() => useSaveQueue(queue));
  const edit = (key: string, value: string, delayMs = 0) => {
    act(() => queue.schedule(key, delayMs, () => service.send(value)));
    return pass();
  };
  return { queue, service, open, page: open(), edit, toast: vi.spyOn(notify, 'error') };
}

test('only the last edit within the delay is sent, and waiting counts as saving', async () => {
  const { service, page, edit } = setUp();
  await edit('style', 'red', 550);
  await pass(200);
  await edit('style', 'blue', 550);
  // Red's timer would have fired 350 ms into this wait, so the empty list also proves that blue
  // cancelled it. Blue itself is due 1 ms later.
  await pass(549);
  expect([service.sent, page.result.current.status]).toEqual([[], 'saving']);
  await pass(1);
  await service.accept('blue');
  expect([service.sent, page.result.current.status]).toEqual([['blue'], 'saved']);
});

test.each([
  [false, ['red', 'loud']],
  [true, ['red']],
])('saves of a key never overlap; oneChain %s', async (oneChain, atOnce) => {
  const { service, page, edit } = setUp(oneChain);
  await edit('style', 'red');
  await edit('style', 'blue');
  await edit('volume', 'loud');
  expect(service.sent).toEqual(atOnce);
  // Blue has already replaced red as the newest save of the key, so this failure isn't kept and
  // the queue can still end as saved.
  await service.refuse('red');
  await service.accept('blue');
  await service.accept('loud');
  expect(page.result.current.status).toBe('saved');
});

test('each key keeps its failure, and Retry sends only its newest value', async () => {
  const { service, page, edit, toast } = setUp();
  for (const [key, value] of [
    ['style', 'red'],
    ['volume', 'loud'],
    ['style', 'blue'],
  ] as const) {
    await edit(key, value);
    await service.refuse(value);
  }
  await edit('voice', 'deep');
  await service.accept('deep');
  // A new save moves its key to the end, so style comes after volume and its message is the one
  // shown. The success of voice clears neither failure.
  expect(page.result.current).toMatchObject({ status: 'error', error: 'Refused blue' });

  service.sent.length = 0;
  act(page.result.current.retry);
  await service.accept('loud');
  // Blue is still under way, and saving comes before any other status.
  expect(page.result.current.status).toBe('saving');
  await service.accept('blue');
  expect([service.sent, page.result.current.status]).toEqual([['loud', 'blue'], 'saved']);
  expect(toast).not.toHaveBeenCalled();
});

test('leaving sends what waits and what failed; another failure is a toast, and coming back tries again', async () => {
  const { queue, service, open, page, edit, toast } = setUp();
  const withdraw = vi.spyOn(notify, 'withdraw');
  await edit('volume', 'loud');
  await service.refuse('loud');
  await edit('style', 'red', 550);
  // Sends the failed loud first and then red, long before its 550 ms are over.
  page.unmount();
  await service.accept('red');
  await service.refuse('loud');
  // The first refusal of loud gave no toast, because the page was still watching.
  expect(toast).toHaveBeenCalledOnce();
  toast.mock.lastCall?.[1]?.action?.onClick();
  await service.refuse('loud');
  expect(toast).toHaveBeenCalledTimes(2);

  // Resets the count, so that the check below covers only what coming back does.
  withdraw.mockClear();
  open();
  await service.accept('loud');
  expect([service.sent, queue.state.get().status]).toEqual([
    ['loud', 'loud', 'red', 'loud', 'loud'],
    'saved',
  ]);
  expect(withdraw).toHaveBeenCalledExactlyOnceWith(toast.mock.lastCall?.[1]?.id);
});

test('an unloading window sends everything without waiting for an answer', async () => {
  const { service, edit } = setUp(true);
  await edit('voice', 'deep');
  await service.refuse('deep');
  await edit('style', 'red');
  await edit('style', 'blue');
  await edit('volume', 'loud', 550);
  act(() => void dispatchEvent(new Event('pagehide')));
  // Blue no longer waits for red, although both share a chain. Then the failed deep and the
  // delayed loud follow.
  expect(service.sent).toEqual(['deep', 'red', 'blue', 'deep', 'loud']);

  await pass(1);
  await edit('style', 'in order again');
  // Red still has no answer, so this edit waits: skipping the line lasts only while the window
  // unloads.
  expect(service.sent).toHaveLength(5);
});

test('what an outage held back is sent again once the service answers, and what is refused is not', async () => {
  const { queue, page, toast } = setUp();
  page.unmount();
  const fails = (code: string) => vi.fn(async () => Promise.reject(new IpcError(code, '')));
  const saves = { style: fails('DB_ERROR'), name: fails('TOO_LONG') };
  async function attemptsAfterAnswers(): Promise<number[]> {
    // Three answers in a row at one moment must cause at most one repeat, since the next is due
    // five minutes after the last.
    for (let answer = 0; answer < 3; answer++) {
      act(() => serviceAnswered.emit());
      await pass();
    }
    return [saves.style.mock.calls.length, saves.name.mock.calls.length];
  }
  for (const [key, save] of Object.entries(saves)) queue.schedule(key, 0, save);
  await pass();
  expect(await attemptsAfterAnswers()).toEqual([2, 1]);
  await pass(5 * 60_000);
  expect(await attemptsAfterAnswers()).toEqual([3, 1]);
  // One toast for each key's first failure. The repeats of style fail as well, but the user
  // already knows about them.
  expect(toast).toHaveBeenCalledTimes(2);

  queue.schedule('style', 0, saves.style);
  await pass();
  // The new save is the fourth attempt. It carries no time of an earlier repeat, so the next
  // answer may cause the fifth at once.
  expect(await attemptsAfterAnswers()).toEqual([5, 1]);
});

test.each([
  ['an update', () => renderPageHook(useInstallUpdate).result.current.mutate],
  ['a log-out', () => logOut],
])('%s sends what waits first', async (_, prepare) => {
  const { service, edit } = setUp();
  const told = async () => {
    service.sent.push('told');
    return done;
  };
  stubApi({ installUpdate: told, logout: told });
  await edit('style', 'red', 550);
  const leave = prepare();
  act(() => void leave());
  await pass(1);
  // Red is neither accepted nor refused here, so "told" doesn't depend on its answer.
  expect(service.sent).toEqual(['red', 'told']);
});

test.each([
  ['mira', ['red', 'loud', 'late']],
  ['noa', []],
])('of what the expired sign-in of mira left unsaved, %s sends %j', async (next, resent) => {
  const signIn = async (id: string) => {
    stubApi({ getMe: async () => ok(account(id)) });
    // Without a stale time of zero, the account cached by the first sign-in could answer for the
    // second.
    await queryClient.fetchQuery({ ...authOpts.me, staleTime: 0 });
    await pass();
  };
  await signIn('mira');
  const queue = createSaveQueue();
  const service = heldWrites<string>();
  const toast = vi.spyOn(notify, 'error');
  void queue.run('style', () => service.send('red'));
  queue.schedule('volume', 550, () => service.send('loud'));
  await pass();
  expireSession();
  // Belongs to a job that the expiry has replaced, so it is neither recorded nor reported.
  await service.refuse('red');
  await pass(1000);
  serviceAnswered.emit();
  dispatchEvent(new Event('pagehide'));
  // Made while nobody is signed in: it is held like the other two and goes out last.
  queue.schedule('late', 0, () => service.send('late'));
  await pass(1000);
  expect([service.sent, toast.mock.calls]).toEqual([['red'], []]);
  await signIn(next);
  // The first entry is the red sent before the expiry, so it is left out.
  expect(service.sent.slice(1)).toEqual(resent);
});

test('nothing of one sign-in is sent or shown in the next', async () => {
  const { service, page, edit, toast } = setUp();
  await edit('style', 'under way');
  await edit('style', 'queued');
  await edit('volume', 'timed', 550);
  act(forgetAccountData);
  // With no page watching, a failure that got through would be a toast, which the last check would
  // catch.
  page.unmount();
  await edit('style', 'next account');
  await service.refuse('under way');
  // Longer than the 550 ms of the timed save, whose timer must be gone.
  await pass(1000);
  expect(service.sent).toEqual(['under way', 'next account']);
  expect(toast).not.toHaveBeenCalled();
});
