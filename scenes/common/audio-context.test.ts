/*
 * Checks with a fake audio context that a kind of sound gets the context once per moment of the
 * audio clock, while another kind is not held back.
 */
import { afterEach, assert, expect, test, vi } from 'vitest';
import { contextForSound } from './audio-context.ts';

class FakeContext {
  state = 'suspended';
  currentTime = 0;
  resume = vi.fn(async () => {});
}

afterEach(() => void vi.unstubAllGlobals());

test("while the audio clock waits to be started, sounds of a kind don't pile up", () => {
  vi.stubGlobal('AudioContext', FakeContext);
  const audio = contextForSound('tick');
  assert(audio);
  expect(audio.resume).toHaveBeenCalled();
  expect(contextForSound('tick')).toBeNull();
  expect(contextForSound('chime')).toBe(audio);

  // Once the clock has moved from 0 to 0.01, the same kind may begin again.
  Object.assign(audio, { state: 'running', currentTime: 0.01 });
  expect(contextForSound('tick')).toBe(audio);
});
