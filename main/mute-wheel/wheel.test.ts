import { expect, test } from 'vitest';
import { sanitizeMuteWheelConfig } from '#shared/mute-wheel/config.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createWheel } from './wheel.ts';

test('a clock that is set back during a mute adds nothing to the next one', async () => {
  const time = virtualClock();
  let setBackMs = 0;
  const config = sanitizeMuteWheelConfig({ muteSegments: [{ seconds: 30 }, { seconds: 30 }] });
  const wheel = createWheel({
    config: () => config,
    changed() {},
    clock: { ...time, now: () => time.now() - setBackMs },
    random: () => 0,
  });
  const spin = () => {
    wheel.enqueue('mute', 1, null);
    return time.advance(config.play.spinMs + config.play.gapMs);
  };

  await spin();
  setBackMs = 3_600_000;
  await spin();
  expect(wheel.picture().mute?.totalMs).toBe(60_000);
});
