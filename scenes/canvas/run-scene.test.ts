// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { picture } from './pictures.ts';
import { runScene } from './run-scene.ts';
import type { CanvasScene } from './scene.ts';
import { fitText } from './text.ts';

let frames: FrameRequestCallback[] = [];
let images: HTMLImageElement[] = [];

function nextFrame(time: number): void {
  // `splice` empties the list first, so a frame requested by a callback waits for the next call
  // instead of running in this loop.
  for (const callback of frames.splice(0)) callback(time);
}

beforeEach(() => {
  frames = [];
  images = [];
  // Only `performance` is faked: `advanceTimersByTime` moves its clock, while frames wait for
  // `nextFrame`.
  vi.useFakeTimers({ toFake: ['performance'] });
  // `push` returns the new length, so a request id is at least 1. `runScene` reads 0 as "no frame
  // pending".
  vi.stubGlobal('requestAnimationFrame', (callback: FrameRequestCallback) => frames.push(callback));
  vi.stubGlobal(
    'Image',
    class extends Image {
      override naturalWidth = 64;
      constructor() {
        super();
        // Kept so that a test can fire the load or error event by hand.
        images.push(this);
      }
    },
  );
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const contextOf = (members: Partial<CanvasRenderingContext2D>) => members as CanvasRenderingContext2D;

interface Options extends Pick<CanvasScene<string>, 'isBusy'> {
  still: boolean;
  shownWidth: number;
}

function start({ still = false, shownWidth = 800, ...more }: Partial<Options>) {
  const canvas = document.createElement('canvas');
  canvas.getBoundingClientRect = () => new DOMRect(0, 0, shownWidth);
  const scene = { update: vi.fn(), step: vi.fn(), draw: vi.fn(), ...more };
  const context = contextOf({ canvas, resetTransform() {}, clearRect() {}, scale() {} });
  const run = runScene(context, scene, 'first', still);
  // Removes the window and picture listeners, so that no run reacts to events of a later test.
  onTestFinished(run.stop);
  // There is no earlier frame to compare with, so this one steps by 0.
  nextFrame(1000);
  return { canvas, scene, run };
}

// The rows cover a plain product (400 * 2), one held down to 3200, one raised to 400, and a canvas
// without a width, which gets 800.
test.each([
  [400, 2, 800],
  [2000, 2, 3200],
  [100, 1, 400],
  [0, 1, 800],
])('shown %i px wide at a pixel ratio of %i, the canvas has %i pixels', (shownWidth, pixelRatio, width) => {
  vi.stubGlobal('devicePixelRatio', pixelRatio);
  expect(start({ shownWidth }).canvas.width).toBe(width);
});

test('a stall advances the scene by one short step', () => {
  const { scene } = start({});
  nextFrame(1020);
  nextFrame(11_020);
  // The 20 ms give 0.02; the ten seconds after them are capped at `MAX_STEP_S`.
  expect(scene.step.mock.calls.flat()).toEqual([0, 0.02, 0.05]);
});

test('a scene in which nothing moves gets no frame until its next inputs, at the size that it has then', () => {
  const isBusy = vi.fn(() => false);
  const { canvas, run } = start({ isBusy });
  expect(frames).toEqual([]);
  canvas.getBoundingClientRect = () => new DOMRect(0, 0, 400);
  isBusy.mockReturnValue(true);
  // Both updates share one pending request. The first resets the frame count, which makes the
  // coming frame measure the canvas again.
  run.update('second');
  run.update('third');
  expect(frames).toHaveLength(1);
  nextFrame(9000);
  expect([canvas.width, frames.length]).toEqual([400, 1]);
});

test('a still stage runs no loop, and paints again for new inputs and a loaded picture', () => {
  const { scene, run } = start({ still: true });
  expect(frames).toEqual([]);
  run.update('second');
  picture('https://pictures.example/late.png');
  images[0]?.dispatchEvent(new Event('load'));
  // One paint each for the first frame, the update and the loaded picture.
  expect(scene.draw).toHaveBeenCalledTimes(3);
  expect(scene.step).not.toHaveBeenCalled();
});

test('a picture that failed is asked for again after a minute, not at every frame', () => {
  const address = 'https://pictures.example/flaky.png';
  picture(address);
  images[0]?.dispatchEvent(new Event('error'));
  vi.advanceTimersByTime(59_000);
  expect(picture(address)).toBeNull();
  expect(images).toHaveLength(1);
  vi.advanceTimersByTime(1000);
  picture(address);
  images[1]?.dispatchEvent(new Event('load'));
  expect(picture(address)).toBe(images[1]);
});

// The stubbed width is the string's `length`, so an emoji counts 2: two of them and the ellipsis
// make 5, too wide for 4, and one makes 3. The first row passes through `ROUNDING_PX`; the last
// keeps one letter although it does not fit.
test.each([
  ['Alexandria', 10 - 1e-9, 'Alexandria'],
  ['Alexandria', 5, 'Alex…'],
  ['🎉🎉🎉', 4, '🎉…'],
  ['Alexandria', 0.5, 'A…'],
])('%s in a width of %d reads %s', (name, width, expected) => {
  const context = contextOf({ measureText: (text) => ({ width: text.length }) as TextMetrics });
  expect(fitText(context, name, '800 18px', width)).toBe(expected);
});
