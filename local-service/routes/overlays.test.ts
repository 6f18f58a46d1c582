/*
 * Runs the overlay routes on a service started for each test, and reads an overlay's link as a
 * stream of states. One test follows that stream from a late start to the renewal of the link; the
 * other checks which ids survive an edit.
 */
import { expect, test } from 'vitest';
import { startForTest } from '../testing/start.ts';
import { statesOf } from '../testing/stream-states.ts';

test('a page shows what it missed, then every change, until its link is renewed', async () => {
  const { call } = await startForTest();
  const { overlay } = (await call('POST /overlays', { elements: [{ type: 'follower_alert' }] })).data;
  const { obsUrl } = (await call(`GET /overlays/${overlay.id}/obs-url`)).data;
  // Sent before the stream is read, so the first state must bring it along.
  await call('POST /overlay-top-liker', { nickname: 'Noor', count: 300 });
  const states = statesOf(obsUrl);
  expect((await states.next()).value).toEqual({ overlay, topLiker: { nickname: 'Noor', count: 300 } });
  // Naming the element lets the alert go out although no overlay setting was switched on.
  const alert = { nickname: 'Tavi', username: 'tavi', elementId: overlay.elements[0].id };
  expect((await call('POST /overlay-follower-alert', alert)).data).toEqual({
    dispatched: true,
    elementCount: 1,
  });
  expect((await states.next()).value).toMatchObject({
    alert: { nickname: 'Tavi' },
    topLiker: { count: 300 },
  });

  const renewed = (await call(`POST /overlays/${overlay.id}/secret/rotate`)).data.obsUrl;
  await expect(states.next()).rejects.toThrow();
  await expect(statesOf(obsUrl).next()).rejects.toThrow('404');
  expect(renewed).not.toBe(obsUrl);
});

test('the elements of an overlay keep their ids by their place', async () => {
  const { call } = await startForTest();
  const goal = { type: 'like_goal', config: '{}' };
  const { overlay } = (await call('POST /overlays', { elements: [goal, goal] })).data;
  // One element replaces two: the first place keeps its id, the second disappears.
  const changed = { elements: [{ ...goal, config: '{"baseTarget":5}' }] };
  const { elements } = (await call(`PUT /overlays/${overlay.id}`, changed)).data.overlay;
  expect(elements).toEqual([{ ...overlay.elements[0], config: '{"baseTarget":5}' }]);
});
