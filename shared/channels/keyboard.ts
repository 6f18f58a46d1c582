/*
 * Tests keyboard commands, sets their options and watches their queue. The queue status can be
 * asked for or listened to with the same type, but the answer comes wrapped in an IpcResult and
 * the push comes bare. Durations, delays and gaps are plain numbers without a range: -5 passes the
 * schema.
 */
import { z } from 'zod';
import type { KeyboardQueueStatus } from '../games/keyboard.ts';
import { livePlatformSchema } from '../live/platform-schema.ts';
import type { IpcResult } from '../result.ts';
import type { TriggerMapping } from '../rules/trigger-mapping.ts';
import { answers, push, request } from './row.ts';

/**
 * Clearing the queue accepts null in place of this id, but not undefined: `nullable` still wants
 * the argument to be given.
 */
const gameId = z.string();
const done = answers<IpcResult<{ success: true }>>();

export const keyboardRows = {
  KEYBOARD_CLONE_DEFAULTS: request(
    'keyboard:clone-defaults',
    'cloneKeyboardDefaults',
    [gameId, livePlatformSchema],
    answers<IpcResult<TriggerMapping[]>>(),
  ),
  KEYBOARD_TEST: request(
    'keyboard:test',
    'testKeyboardCommand',
    [
      z.object({
        gameId,
        keys: z.array(z.string()),
        durationMs: z.number(),
        delayMs: z.number().optional(),
      }),
    ],
    answers<IpcResult<{ queued: true }>>(),
  ),
  KEYBOARD_GET_QUEUE_STATUS: request(
    'keyboard:get-queue-status',
    'getKeyboardQueueStatus',
    [],
    answers<IpcResult<KeyboardQueueStatus>>(),
  ),
  KEYBOARD_CLEAR_QUEUE: request('keyboard:clear-queue', 'clearKeyboardQueue', [gameId.nullable()], done),
  KEYBOARD_SET_ENABLED: request('keyboard:set-enabled', 'setKeyboardEnabled', [gameId, z.boolean()], done),
  KEYBOARD_SET_USER_GAP_MS: request(
    'keyboard:set-user-gap-ms',
    'setKeyboardUserGapMs',
    [gameId, z.number().nullable()],
    done,
  ),
  KEYBOARD_QUEUE_STATUS: push(
    'keyboard:queue-status',
    'onKeyboardQueueStatus',
    'main-or-all',
    answers<KeyboardQueueStatus>(),
  ),
};
