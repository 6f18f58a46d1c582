/*
 * Checks which gifts fall in GiftRainScene, in how many pieces, and when the rain is over.
 * sceneWith() gives a scene its first inputs, play() lets time pass, and fallen() gathers the
 * pieces seen in the air meanwhile. Their picture numbers show which gifts came and in what order.
 */
import { expect, test } from 'vitest';
import { play } from '../testing/play.ts';
import { GiftRainScene } from './scene.ts';

/** The inputs after so many gifts; like a state, they carry the newest 80. A gift's picture is its number. */
const after = (count: number, value = 1, still = false) => ({
  drops: Array.from({ length: count }, (_, index) => ({
    id: `s:${index + 1}`,
    seq: index + 1,
    image: `${index + 1}`,
    value,
  })).slice(-80),
  scale: 1,
  bigMax: 2,
  speed: 1,
  still,
});

function sceneWith(props: ReturnType<typeof after>) {
  const scene = new GiftRainScene(props);
  scene.update(props, true);
  return scene;
}

function fallen(scene: GiftRainScene, seconds: number) {
  // Holds the objects themselves, so a piece seen in many frames counts once, and one that has
  // left the air still counts. This relies on the scene keeping one object for each piece.
  const falls = new Set<GiftRainScene['falls'][number]>();
  play(scene, seconds, () => {
    for (const fall of scene.falls) falls.add(fall);
  });
  return [...falls];
}

test('only gifts that come after the start fall, each once', () => {
  const scene = sceneWith(after(80));
  scene.update(after(81), false);
  // The same inputs again, as after a render without news: gift 81 must not fall twice.
  scene.update(after(81), false);
  expect(fallen(scene, 6).map(({ image }) => image)).toEqual(['81']);
  expect(scene.falls).toEqual([]);
});

test('the rain is busy from a gift until its last piece of confetti is gone', () => {
  const scene = sceneWith(after(80));
  expect(scene.isBusy()).toBe(false);
  scene.update(after(81, 1000), false);
  expect(scene.isBusy()).toBe(true);
  play(scene, 1);
  expect(scene.isBusy()).toBe(true);
  play(scene, 6);
  expect(scene.isBusy()).toBe(false);
});

test.each([
  [198, 1, 0],
  [999, 1, 1],
  [1000, 21, 1],
])('a gift of %i coins is %i pieces, of which %i glow', (value, pieces, glowing) => {
  const scene = sceneWith(after(0));
  scene.update(after(1, value), false);
  const falls = fallen(scene, 3);
  expect([falls.length, falls.filter(({ glows }) => glows).length]).toEqual([pieces, glowing]);
});

test('no more than 140 are in the air, and the others follow', () => {
  const scene = sceneWith(after(0));
  scene.update(after(20, 1000), false);
  play(scene, 1.5);
  expect(scene.falls).toHaveLength(140);
  // Gathering begins only after 1.5 s and still expects all 420 pieces, so none may have left the
  // air by then.
  expect(fallen(scene, 30)).toHaveLength(20 * 21);
});

test('a page that was hidden lets only the newest 80 fall, one after another', () => {
  const scene = sceneWith(after(0));
  scene.update(after(5), false);
  play(scene, 0.2);
  // No time passes between these updates, as on a hidden page. Only 921 to 1000 are expected
  // afterwards, so the first five must be gone too.
  for (let count = 6; count <= 1000; count++) scene.update(after(count), false);
  play(scene, 0.02);
  expect(scene.falls).toHaveLength(1);
  expect(fallen(scene, 12).map(({ image }) => image)).toEqual(after(1000).drops.map(({ image }) => image));
});

test('a still scene shows the last twelve, the same after every render', () => {
  const scene = sceneWith(after(30, 1, true));
  // Taken without any play(), as a still scene has its gifts in place right after the update.
  const first = scene.falls;
  scene.update(after(30, 1, true), false);
  expect(first).toHaveLength(12);
  expect(scene.falls).toEqual(first);
});
