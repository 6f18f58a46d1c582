// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import type { NumberedScare } from '#shared/app/scare-window.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import { createScareStage } from './scare-stage.ts';

/**
 * Builds a stage on a virtual clock whose loads and renewals wait until the test finishes or fails
 * them by index, in the order in which they were asked for.
 */
function setUp() {
  const clock = virtualClock();
  const holder = document.createElement('div');
  const loads: { address: string; finish(): void; fail(): void }[] = [];
  const over: number[] = [];
  const renewals: { finish(): void; fail(): void }[] = [];
  const show = createScareStage({
    holder,
    clock,
    onOver: (id) => void over.push(id),
    loadPicture: (address) =>
      new Promise((resolve, reject) => {
        const picture = document.createElement('img');
        picture.alt = address;
        loads.push({ address, finish: () => resolve(picture), fail: () => reject(new Error('Gone')) });
      }),
    renewPicture: (address) =>
      new Promise((resolve, reject) => {
        const picture = document.createElement('img');
        // The number is taken before the push, so the first renewal is called "renewal 0".
        picture.alt = `${address}, renewal ${renewals.length}`;
        renewals.push({ finish: () => resolve(picture), fail: () => reject(new Error('Gone')) });
      }),
  });
  let id = 0;
  return {
    clock,
    loads,
    renewals,
    over,
    async show(mediaUrl: string, more: Partial<NumberedScare> = {}) {
      // Not awaited, since the stage's promise waits for a load that the test may finish only
      // later. Ids count from 1, which is what the lists in over refer to.
      void show({ id: ++id, mediaUrl, mediaType: 'image', ...more });
      await settled();
    },
    async finish(index: number) {
      loads[index]?.finish();
      await settled();
    },
    see: () => [
      holder.dataset.phase,
      holder.querySelector('img')?.alt,
      holder.querySelector('img')?.style.transform,
    ],
  };
}
const EMPTY = [undefined, undefined, undefined];

test('a picture stays for its time, fades and is over; it is loaded once', async () => {
  const { clock, loads, over, show, finish, see } = setUp();
  // A duration of 0 falls back to 3000 ms: still shown at 2999, leaving at 3000, gone and reported
  // at 3300.
  await show('a', { displayDurationMs: 0 });
  expect(see()).toEqual(EMPTY);
  await finish(0);
  expect(see()).toEqual(['shown', 'a', 'scale(1)']);
  await clock.advance(2999);
  expect(see()[0]).toBe('shown');
  await clock.advance(1);
  expect([see()[0], over]).toEqual(['leaving', []]);
  await clock.advance(300);
  expect([see(), over]).toEqual([EMPTY, [1]]);

  // No finish is needed, because the loaded picture was kept. A size of 150 is a percentage and
  // gives scale(1.5).
  await show('a', { displayDurationMs: 500, mediaSize: 150 });
  expect(see()).toEqual(['shown', 'a', 'scale(1.5)']);
  expect(loads).toHaveLength(1);
});

test('a new picture wins over the one on screen and over one that comes late', async () => {
  const { clock, over, show, finish, see } = setUp();
  await show('a');
  await finish(0);
  await clock.advance(1000);
  await show('slow');
  expect(see()).toEqual(EMPTY);
  await show('b');
  // "b" is the third load and arrives before "slow", the second. When "slow" completes it is no
  // longer the current scare, so it draws nothing.
  await finish(2);
  await finish(1);
  await clock.advance(2999);
  expect([see()[1], over]).toEqual(['b', []]);
  // The last millisecond of the 3000 plus 300 of fading. Scares 1 and 2 were replaced, so their
  // ends are never reported.
  await clock.advance(301);
  expect(over).toEqual([3]);
});

test('a picture that can’t be loaded is over at once, and is tried again', async () => {
  const { loads, over, show, finish, see } = setUp();
  await show('a');
  loads[0]?.fail();
  await settled();
  expect(over).toEqual([1]);
  // The failed load was forgotten, so this asks again and becomes load 1.
  await show('a');
  await finish(1);
  expect(see()[1]).toBe('a');
});

test('each turn has a new picture, unless that is late or fails', async () => {
  const { renewals, show, finish, see } = setUp();
  await show('a');
  await finish(0);
  // The renewal begun by the first turn is still pending, so the old picture is shown and no
  // second renewal starts.
  await show('a');
  expect([see()[1], renewals.length]).toEqual(['a', 1]);
  renewals[0]?.finish();
  await settled();
  await show('a');
  expect(see()[1]).toBe('a, renewal 0');
  // The failure leaves renewal 0 in place for the next turn, which then starts a third renewal.
  renewals[1]?.fail();
  await settled();
  await show('a');
  expect([see()[1], renewals.length]).toEqual(['a, renewal 0', 3]);
});
