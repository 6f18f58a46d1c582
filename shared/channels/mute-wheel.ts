/*
 * Rows for the mute wheel's record, its desktop state and its frames. Reading, updating and
 * renewing the URL answer with the record; reading the state and sending a control answer with the
 * state, which is pushed as well. A pushed frame may be null, so listeners must expect that.
 */
import { z } from 'zod';
import type { MuteWheelDto } from '../mute-wheel/config.ts';
import { MUTE_WHEEL_ACTIONS } from '../mute-wheel/config.ts';
import type { MuteWheelDesktopState, MuteWheelTestStatus } from '../mute-wheel/desktop-state.ts';
import type { MuteWheelLiveFrame } from '../mute-wheel/frame.ts';
import { muteWheelUpdateSchema } from '../mute-wheel/request-schema.ts';
import type { IpcResult } from '../result.ts';
import { answers, push, request, unchecked } from './row.ts';

const record = answers<IpcResult<MuteWheelDto>>();
const state = answers<IpcResult<MuteWheelDesktopState>>();

/**
 * Meant for an `op` that no branch knows; a known spin with a wrong action gets the text about
 * spins instead.
 */
const UNKNOWN_CONTROL = 'Unknown Mute Wheel control.';
/**
 * `op` picks the branch before the other fields are checked: { op: 'spin' } fails for want of an
 * action, while { op: 'unmute' } is complete. A handler that has tested for 'spin' can therefore
 * rely on `action`.
 */
const control = z.discriminatedUnion(
  'op',
  [
    z.object({
      op: z.literal('spin'),
      action: z.enum(MUTE_WHEEL_ACTIONS, 'Unknown Mute Wheel spin.'),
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
    [muteWheelUpdateSchema.optional()],
    record,
  ),
  MUTE_WHEEL_REGENERATE_URL: request('mute-wheel:regenerate-url', 'regenerateMuteWheelUrl', [], record),
  MUTE_WHEEL_GET_STATE: request('mute-wheel:get-state', 'getMuteWheelState', [], state),
  MUTE_WHEEL_CONTROL: request('mute-wheel:control', 'muteWheelControl', [control], state),
  MUTE_WHEEL_TEST_FRAME: request(
    'mute-wheel:test-frame',
    'muteWheelTestFrame',
    [unchecked<MuteWheelLiveFrame | null>().optional()],
    answers<IpcResult<{ status: MuteWheelTestStatus }>>(),
  ),
  MUTE_WHEEL_STATE: push(
    'mute-wheel:state',
    'onMuteWheelState',
    'main-or-all',
    answers<MuteWheelDesktopState>(),
  ),
  MUTE_WHEEL_FRAME: push(
    'mute-wheel:frame',
    'onMuteWheelFrame',
    'main-or-all',
    answers<MuteWheelLiveFrame | null>(),
  ),
};
