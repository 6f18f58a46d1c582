import { expect, test } from 'vitest';
import { sanitizeMuteWheelConfig, sanitizeMuteWheelTriggers } from '#shared/mute-wheel/config.ts';
import type { MuteWheelFrameAnswer, MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { parseMuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { settled, virtualClock } from '#shared/testing/virtual-clock.ts';
import type { MuteWheelGiftInput } from '../live/feeds/mute-wheel.ts';
import { createMuteWheelEngine } from './engine.ts';
import { createSpinTriggers } from './triggers.ts';

const ACCEPTED = { accepted: true };
const REFUSED = { accepted: false, reason: 'disabled' };
const TEST_FRAME = parseMuteWheelLiveFrame({ v: 1, seq: 0, mute: { remainingMs: 9000 } });

const gift = (newUnits: number, more: Partial<MuteWheelGiftInput> = {}): MuteWheelGiftInput => ({
  canonicalGiftId: 'rose',
  newUnits,
  value: { amount: 1, unit: 'diamonds' },
  nativeUnit: 'diamonds',
  viewerKey: 'ann',
  viewerName: 'Ann',
  ...more,
});

/** Any gift spins, and every spin lands on 15 seconds. */
function desk() {
  const clock = virtualClock();
  const frames: (MuteWheelLiveFrame | null)[] = [];
  const lines: string[] = [];
  const events: string[] = [];
  const line: { answer: MuteWheelFrameAnswer | null | Promise<MuteWheelFrameAnswer> } = { answer: ACCEPTED };
  const engine = createMuteWheelEngine({
    async postFrame(frame) {
      frames.push(frame);
      return line.answer;
    },
    pushState() {},
    pushFrame() {},
    logEvent: ({ label }) => void events.push(label),
    onSessionStart() {},
    clock,
    random: () => 0,
    log: (_, message) => void lines.push(message),
  });
  const configure = (enabled: boolean) =>
    engine.applyDto({
      enabled,
      exists: true,
      obsUrl: null,
      config: sanitizeMuteWheelConfig({ triggers: [{}] }),
    });
  const pass = (ms = 0) => clock.advance(ms).then(settled);
  function hold() {
    let resolve = (_: MuteWheelFrameAnswer) => {};
    line.answer = new Promise((answer) => {
      resolve = answer;
    });
    return (answer: MuteWheelFrameAnswer) => {
      line.answer = ACCEPTED;
      resolve(answer);
      return pass();
    };
  }
  async function goLive(): Promise<void> {
    engine.startSession('tiktok');
    configure(true);
    await pass();
  }
  return { engine, frames, lines, events, line, configure, pass, hold, goLive };
}

test('a spin lands, counts down with heartbeats and empties the page; a demute without a mute is dropped', async () => {
  const { engine, frames, pass, goLive } = desk();
  await goLive();
  engine.control({ op: 'spin', action: 'demute' });
  engine.onGift(gift(1));
  await pass();
  for (let step = 0; step < 120; step++) await pass(500);
  expect(frames).toMatchObject([
    // A crashed run may have left a picture.
    null,
    { spin: { action: 'mute', winner: 0, viewer: 'Ann' }, mute: null },
    { spin: null, result: { label: '15s' }, mute: { totalMs: 15_000 } },
    { result: null },
    { mute: { remainingMs: 3500 } },
    { spin: null, result: null, mute: null },
  ]);
});

test('a flood keeps one request open and the queue’s limit, and the empty frame comes last', async () => {
  const { engine, frames, lines, events, pass, hold, goLive } = desk();
  await goLive();
  const release = hold();
  for (let combo = 0; combo < 10; combo++) {
    engine.onGift(gift(10));
    await pass(10);
  }
  expect(engine.state().queued).toBe(25);
  expect(lines).toEqual(['Mute Wheel: queue full, extra spins dropped']);
  await pass(10_000);
  expect(events).toEqual(['Mute Wheel: 74 plays dropped, queue full']);
  engine.endSession();
  await release(ACCEPTED);
  expect(frames).toMatchObject([null, { queued: 9 }, null]);
});

test.each([
  ['stops the wheel', false, 'disabled'],
  ['is ignored when the wheel was switched off and on meanwhile', true, 'spinning'],
])('a refusal %s', async (_, switches, status) => {
  const { engine, configure, pass, hold, goLive } = desk();
  await goLive();
  const release = hold();
  engine.onGift(gift(1));
  await pass();
  if (switches) for (const enabled of [false, true]) configure(enabled);
  engine.onGift(gift(1));
  await release(REFUSED);
  expect(engine.state().status).toBe(status);
});

test.each([
  [ACCEPTED, 'sent'],
  [REFUSED, 'disabled'],
  [null, 'unavailable'],
])('a test frame that is answered %j is "%s"', async (answer, status) => {
  const { engine, line, configure } = desk();
  configure(true);
  line.answer = answer;
  expect(await engine.testFrame(TEST_FRAME)).toBe(status);
});

test('quitting takes a test off the page', async () => {
  const { engine, frames, configure } = desk();
  configure(true);
  await engine.testFrame(TEST_FRAME);
  await engine.close();
  expect(frames).toMatchObject([{ mute: {} }, null]);
});

test('gift triggers: the gift’s own before any, the first for each action, units saved for each viewer', () => {
  const stored = sanitizeMuteWheelTriggers([
    { minUnitValue: 100, cooldownMs: 60_000 },
    { giftId: 'rose', action: 'demute', unitsPerSpin: 5 },
    { giftId: 'rose', action: 'demute' },
  ]);
  const triggers = createSpinTriggers(() => stored, virtualClock());
  const other = (unit: string) => gift(20, { canonicalGiftId: 'other', value: { amount: 1, unit } });
  expect(
    [
      gift(3),
      gift(4, { viewerKey: 'ben' }),
      gift(8),
      other('diamonds'),
      other('currency'),
      other('currency'),
    ].map(triggers.gift),
  ).toEqual([[], [], [{ action: 'demute', count: 2 }], [], [{ action: 'mute', count: 1 }], []]);
});

test('a chat command is the whole message, and may be for subscribers only', () => {
  const stored = sanitizeMuteWheelTriggers([
    { trigger: 'chat_command', chatCommand: '!Mute', subscribersOnly: true },
  ]);
  const { chat } = createSpinTriggers(() => stored, virtualClock());
  expect(
    [chat('!mute', true), chat('!mute', false), chat('!mute now', true)].map(({ length }) => length),
  ).toEqual([1, 0, 0]);
});
