/*
 * Follows what a stream page receives when an overlay or the mute wheel changes. Each page test
 * opens the page's link as a stream of states and compares the next one with what the API calls
 * before it should have caused. The remaining test covers the limit on overlays and the refusal of
 * empty changes.
 */
import { expect, test } from 'vitest';
import { startForTest } from '../testing/start.ts';
import { statesOf } from '../testing/stream-states.ts';

const GOAL = '/stream-overlays/overlay-share_goal';

test('a page opened late has the last state and its sound, but no celebration', async () => {
  const { call, service } = await startForTest();
  const items = [{ overlayId: 'overlay-share_goal', state: { current: 50 }, justCompleted: true }];
  // Progress is sent before anybody has asked for the overlay's link, and must not be lost.
  await call('POST /stream-overlays/progress', { items });
  await call(`PATCH ${GOAL}`, { style: { size: 'xl' } });
  // The new link must take over the state that was sent under the old one.
  const { data } = await call(`POST ${GOAL}/regenerate-url`, {});
  // An exact comparison: a leftover justCompleted would fail it, and a late page would celebrate
  // an old goal.
  expect((await statesOf(data.obsUrl).next()).value).toEqual({
    type: 'share_goal',
    style: expect.objectContaining({
      size: 'xl',
      design: 'arcade',
      sound: expect.objectContaining({ url: `${service.origin}/art/sound/Bell.wav` }),
    }),
    state: { current: 50 },
  });
});

test('the twenty-first overlay and an empty change are refused', async () => {
  const { call } = await startForTest();
  // The copy takes the last free place, so the creation after it is refused. Positions count from
  // 0, which makes 19 the twentieth.
  expect((await call(`POST ${GOAL}/duplicate`, {})).data.overlay).toMatchObject({ sortOrder: 19 });
  expect((await call('POST /stream-overlays', { type: 'coin_jar' })).error.code).toBe('LIMIT_REACHED');
  expect((await call(`PATCH ${GOAL}`, {})).error.message).toBe('Send at least one field.');
});

test('a mute wheel that is switched off loses its frame, and refuses the next', async () => {
  const { call } = await startForTest();
  const push = { frame: { v: 1, seq: 1, mute: { remainingMs: 9000 } } };
  const states = statesOf((await call('GET /mute-wheel')).data.obsUrl);
  await call('POST /mute-wheel/live', push);
  expect((await states.next()).value).toMatchObject({ frame: { seq: 1 }, ageMs: expect.any(Number) });
  // Switching off has to reach an open page too, which then gets an empty frame.
  await call('PUT /mute-wheel', { enabled: false });
  expect((await states.next()).value).toMatchObject({ frame: null });
  // A push to a disabled wheel is answered with a reason, not with an error.
  expect((await call('POST /mute-wheel/live', push)).data).toEqual({ accepted: false, reason: 'disabled' });
});

test('a mute wheel’s page is told where long words may be broken; its record stays as it was written', async () => {
  const { call } = await startForTest();
  const states = statesOf((await call('GET /mute-wheel')).data.obsUrl);
  const segments = [{ label: 'Thunderstorm', seconds: 10, weight: 1, color: '#000000' }];
  await call('POST /mute-wheel/live', { frame: { v: 1, seq: 1, spin: { id: 'a', segments } } });
  const { data } = await call('PUT /mute-wheel', { config: { style: { text: { muteTitle: 'Lightning' } } } });
  const marked = { frame: { spin: { segments: [{ label: 'Thun\u00adder\u00adstorm' }] } } };
  expect((await states.next()).value).toMatchObject({
    ...marked,
    style: { text: { muteTitle: 'Light\u00adning' } },
  });
  // The marks are only for the page; the settings answer must return the text as typed.
  expect(data.config.style.text.muteTitle).toBe('Lightning');
});
