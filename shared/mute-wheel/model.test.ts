/*
 * Pins down the edge cases of the wheel's shared rules: cleaning and merging a configuration,
 * parsing a frame, applying a result to a running countdown and drawing a segment. Each test calls
 * the functions directly, and the draws are fixed numbers, so nothing depends on chance.
 */
import { expect, test } from 'vitest';
import {
  DEFAULT_MUTE_WHEEL_CONFIG as DEFAULTS,
  mergeMuteWheelConfig,
  sanitizeMuteWheelConfig,
} from './config.ts';
import { parseMuteWheelLiveFrame } from './frame.ts';
import { applyMuteWheelResult, pickMuteWheelSegment } from './spin.ts';

test('a stored configuration is brought into bounds', () => {
  // The second label has 25 units, one too many, and the cut may not split the emoji, so 23
  // remain. One usable demute segment is below the minimum of 2.
  const config = sanitizeMuteWheelConfig({
    muteSegments: [
      { id: 'a', seconds: '9999', weight: 1.26, color: '#ABC' },
      { id: 'a', label: `${'x'.repeat(23)}😀` },
    ],
    demuteSegments: [{}, 'none'],
    triggers: [
      { trigger: 'chat_command', chatCommand: '  ' },
      { giftId: ' ', likesRequired: 0 },
    ],
    style: { design: 'pill', text: { mutedLabel: '' } },
  });
  // The blank command is gone, which leaves one trigger. An empty label stays empty, while a
  // missing one gets its default.
  expect(config).toMatchObject({
    muteSegments: [
      { id: 'a', seconds: 3600, weight: 1.3, color: '#aabbcc' },
      { id: expect.stringMatching(/^s/), label: 'x'.repeat(23) },
    ],
    demuteSegments: DEFAULTS.demuteSegments,
    triggers: [{ giftId: null, likesRequired: 1 }],
    style: { design: 'mini-pill', text: { mutedLabel: '', nothingLabel: 'Safe' } },
  });
  // Equality with the earlier configuration also shows that a second cleaning keeps the generated
  // id.
  const merged = mergeMuteWheelConfig(config, { style: { colors: { accent: '#000' } }, triggers: null });
  expect(merged).toEqual({
    ...config,
    style: { ...config.style, colors: { ...config.style.colors, accent: '#000000' } },
  });
});

test('a frame survives a broken part, but not a wrong version or number', () => {
  expect([{ v: 2, seq: 1 }, { v: 1, seq: -0.5 }, { v: 1 }].map(parseMuteWheelLiveFrame)).toEqual([
    null,
    null,
    null,
  ]);
  expect(
    parseMuteWheelLiveFrame({
      v: 1,
      seq: '7',
      spin: { id: 's', segments: [{}, {}], winner: 99 },
      result: { id: '' },
      mute: { remainingMs: 5, totalMs: 1 },
    }),
  ).toMatchObject({ seq: 7, spin: { winner: 1 }, result: null, mute: { totalMs: 5 } });
});

// A total grows only when more is left than before: 30 + 45 gives 75 of 75, but 30 stays 30 of 40.
// Zero seconds change nothing, even with replace.
test.each([
  ['mute', 'add', 45, 75, 75],
  ['mute', 'add', 900, 600, 600],
  ['mute', 'longest', 10, 30, 40],
  ['mute', 'replace', 10, 10, 10],
  ['mute', 'replace', 0, 30, 40],
  ['demute', 'add', 10, 20, 40],
  ['demute', 'add', 60, 0, 0],
] as const)(
  'with 30 of 40 seconds left, %s (%s) of %i leaves %i of %i',
  (action, stacking, seconds, left, total) => {
    const next = applyMuteWheelResult({ remainingMs: 30_000, totalMs: 40_000 }, action, seconds, {
      stacking,
      maxMuteSeconds: 600,
    });
    expect(next).toEqual({ remainingMs: left * 1000, totalMs: total * 1000 });
  },
);

test('a segment without weight never wins', () => {
  const pick = (draw: number, ...weights: number[]) =>
    pickMuteWheelSegment(
      weights.map((weight) => ({ weight })),
      () => draw,
    );
  // A draw of 1 lies past the end, so the last segment with weight wins; the -1 counts as none.
  expect([pick(0, 0, 5), pick(1, 5, -1), pick(0, 0, 0)]).toEqual([1, 0, null]);
});
