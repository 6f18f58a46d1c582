import { sequence } from '#shared/lucky/plan/math.ts';
import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';

/** A mute spin of five seconds over segments of 10, 20, 30… seconds. */
export const sampleSpin = (count: number, fields: Partial<MuteWheelSpin> = {}): MuteWheelSpin => ({
  id: 'a',
  action: 'mute',
  segments: sequence(count, (index) => ({
    label: '',
    seconds: 10 * (index + 1),
    weight: 1,
    color: '#3a86ff',
  })),
  winner: 0,
  seed: 7,
  durationMs: 5000,
  elapsedMs: 0,
  viewer: null,
  ...fields,
});
