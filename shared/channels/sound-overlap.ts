/*
 * Declares one request that reads the sound overlap settings as a whole and one that writes a
 * single setting, given as a key and a value.
 */
import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type { SoundOverlapSettings } from '../rules/sound-overlap.ts';
import { answers, request } from './row.ts';

/**
 * The schema doesn't tie the value's type to the key: any string goes with text, a number or a
 * boolean.
 */
export const soundOverlapRows = {
  GET_SOUND_OVERLAP_SETTINGS: request(
    'sound-overlap:get-settings',
    'getSoundOverlapSettings',
    [],
    answers<IpcResult<SoundOverlapSettings>>(),
  ),
  SET_SOUND_OVERLAP_SETTING: request(
    'sound-overlap:set-setting',
    'setSoundOverlapSetting',
    [z.object({ key: z.string(), value: z.union([z.string(), z.number(), z.boolean()]) })],
    answers<IpcResult<{ success: true }>>(),
  ),
};
