import { z } from 'zod';
import type { Plain } from '../plain.ts';
import type { IpcResult } from '../result.ts';
import { withFields } from './records.ts';
import { answers, push, request } from './row.ts';

const record = answers<IpcResult<Plain>>();

const UNKNOWN_CONTROL = 'Unknown Mute Wheel control.';
const control = z.discriminatedUnion(
  'op',
  [
    z.object({
      op: z.literal('spin'),
      action: z.enum(['mute', 'demute', 'unmute'], 'Unknown Mute Wheel spin.'),
    }),
    z.object({ op: z.enum(['unmute', 'clear-queue']) }),
  ],
  UNKNOWN_CONTROL,
);

export const muteWheelRows = {
  MUTE_WHEEL_GET: request('mute-wheel:get', 'getMuteWheel', [], record),
  MUTE_WHEEL_UPDATE: request(
    'mute-wheel:update',
    'updateMuteWheel',
    [withFields({}, 'Invalid Mute Wheel request.')],
    record,
  ),
  MUTE_WHEEL_REGENERATE_URL: request('mute-wheel:regenerate-url', 'regenerateMuteWheelUrl', [], record),
  MUTE_WHEEL_GET_STATE: request('mute-wheel:get-state', 'getMuteWheelState', [], record),
  MUTE_WHEEL_CONTROL: request('mute-wheel:control', 'muteWheelControl', [control], record),
  MUTE_WHEEL_TEST_FRAME: request(
    'mute-wheel:test-frame',
    'muteWheelTestFrame',
    [withFields({}, 'Invalid Mute Wheel test frame.').nullish()],
    record,
  ),
  MUTE_WHEEL_STATE: push('mute-wheel:state', 'onMuteWheelState', 'main-or-all', answers<Plain>()),
  MUTE_WHEEL_FRAME: push('mute-wheel:frame', 'onMuteWheelFrame', 'main-or-all', answers<Plain>()),
};
