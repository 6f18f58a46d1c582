/*
 * Answers the Mute Wheel channels. Reading, updating and renewing the URL go straight to the
 * functions handed in, while state, control and test frames go to the engine, whose results are
 * wrapped with `ok`.
 */
import type { muteWheelRows } from '#shared/channels/mute-wheel.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import { parseMuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { fail, ok } from '#shared/result.ts';
import type { MuteWheel } from '../mute-wheel/mute-wheel.ts';

export const muteWheelChannels = ({
  engine,
  read,
  update,
  regenerateUrl,
}: MuteWheel): HandlersOf<typeof muteWheelRows> => ({
  MUTE_WHEEL_GET: read,
  MUTE_WHEEL_UPDATE: (request) => update(request ?? {}),
  MUTE_WHEEL_REGENERATE_URL: regenerateUrl,
  MUTE_WHEEL_GET_STATE: () => ok(engine.state()),
  // Only a spin needs a running engine; other operations reach it in either state.
  MUTE_WHEEL_CONTROL: (input) =>
    input.op === 'spin' && !engine.isRunning()
      ? fail('VALIDATION_ERROR', APP_FAILURES.muteWheelOff)
      : ok(engine.control(input)),
  // A left-out argument becomes null, and null goes on to the engine. Anything else that doesn't
  // parse is refused.
  async MUTE_WHEEL_TEST_FRAME(sent = null) {
    const frame = parseMuteWheelLiveFrame(sent);
    if (!frame && sent !== null) return fail('VALIDATION_ERROR', 'Invalid Mute Wheel test frame.');
    return ok({ status: await engine.testFrame(frame) });
  },
});
