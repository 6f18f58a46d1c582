/*
 * Runs the balloon scene without a canvas, by giving it states and playing seconds of frames. The
 * tests read the scene's public balloon and flights, and count the calls of a mocked boom.
 */
import { expect, test, vi } from 'vitest';
import type { BalloonPopState } from '#shared/stream-overlays/states.ts';
import { play } from '../testing/play.ts';
import { radiusFor } from './balloon.ts';
import { boom } from './boom.ts';
import { BalloonScene } from './scene.ts';

// Each export becomes a spy that does nothing, so no audio is needed.
vi.mock('./boom.ts');

type Drop = BalloonPopState['drops'][number];

/**
 * The sequence number and level come from the last drop, as the newest event sets them.
 */
const propsOf = (...drops: Drop[]) => ({
  state: {
    stream: 's',
    seq: drops.at(-1)?.[0] ?? 0,
    pops: drops.filter((drop) => drop[3]).length,
    level: drops.at(-1)?.[2] ?? 0,
    gifts: [{ image: 'rose', value: 1 }],
    drops,
    visible: true,
  },
  scale: 1,
  volume: 0.5,
});

function sceneWith(...drops: Drop[]) {
  // The spy is shared by all tests, so calls from an earlier one have to go.
  vi.mocked(boom).mockClear();
  const scene = new BalloonScene(propsOf(...drops));
  scene.update(propsOf(...drops), true);
  return scene;
}

test('it starts where the stream is, with the gifts since the last pop inside', () => {
  // Drop 2 popped, so just 3 and 4 count, and 4 is a like that leaves nothing inside. Level 250
  // gives 46 + 168 × 0.5 = 130.
  const scene = sceneWith([1, 0, 900, 0], [2, 0, 100, 1], [3, 0, 200, 0], [4, -1, 250, 0]);
  expect(scene.flights).toEqual([]);
  expect(scene.balloon).toMatchObject({ number: 1, r: 130, inside: [{ image: 'rose' }] });
});

test('two pops within one tremble are one, and the next balloon grows to the later level', () => {
  const scene = sceneWith();
  scene.update(propsOf([1, 0, 100, 1], [2, 0, 300, 1]), false);
  // Both have landed by about 0.71 s, but the tremble that began at 0.67 s lasts half a second
  // more.
  play(scene, 1.1);
  expect(scene.balloon.r).toBeGreaterThan(200);
  expect(boom).not.toHaveBeenCalled();
  play(scene, 3);
  expect(vi.mocked(boom).mock.calls).toEqual([[0.5]]);
  expect(scene.balloon).toEqual({ number: 1, r: expect.closeTo(radiusFor(0.3), 1), inside: [] });
});

test('a gift that comes while others wait lands after them', () => {
  const scene = sceneWith();
  // The last of these starts at -2.03, far behind the first.
  const many = Array.from({ length: 30 }, (_, index): Drop => [index + 1, 0, index + 1, 0]);
  scene.update(propsOf(...many), false);
  play(scene, 0.1);
  scene.update(propsOf(...many, [31, 0, 800, 0]), false);
  play(scene, 5);
  expect(scene.balloon.r).toBeCloseTo(radiusFor(0.8), 1);
  // 31 gifts landed, and the balloon keeps the newest 16.
  expect(scene.balloon.inside).toHaveLength(16);
});

test('a page that was hidden flies only the newest 40, and counts the pops that it missed', () => {
  const scene = sceneWith();
  // No frame runs between these updates. The pops are at 100, 200 and so on to 900, all older than
  // the 40 flights that stay.
  for (let seq = 1; seq < 1000; seq++) scene.update(propsOf([seq, 0, seq, seq % 100 ? 0 : 1]), false);
  expect(scene.flights).toHaveLength(40);
  play(scene, 3);
  expect(scene.flights).toEqual([]);
  expect(scene.balloon.number).toBe(9);
  expect(boom).not.toHaveBeenCalled();
});
