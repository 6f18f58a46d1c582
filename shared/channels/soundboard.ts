/*
 * Declares the requests that switch the soundboard on or off and that list, create, change and
 * delete its mappings. Creating and updating answer with a mapping, while deleting and switching
 * answer only with success.
 */
import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type { SoundboardMapping } from '../rules/effects.ts';
import type { New } from './records.ts';
import { changeOf, recordOf } from './records.ts';
import { answers, request } from './row.ts';

/**
 * Shared by the rows that have nothing to give back but success.
 */
const done = answers<IpcResult<{ success: true }>>();
/**
 * Creating and updating share this type, so the caller handles both answers alike.
 */
const mapping = answers<IpcResult<SoundboardMapping>>();

export const soundboardRows = {
  GET_SOUNDBOARD_SETTINGS: request(
    'soundboard:get-settings',
    'getSoundboardSettings',
    [],
    answers<IpcResult<{ enabled: boolean }>>(),
  ),
  SET_SOUNDBOARD_ENABLED: request('soundboard:set-enabled', 'setSoundboardEnabled', [z.boolean()], done),
  GET_SOUNDBOARD_MAPPINGS: request(
    'soundboard:get',
    'getSoundboardMappings',
    [],
    answers<IpcResult<SoundboardMapping[]>>(),
  ),
  CREATE_SOUNDBOARD_MAPPING: request(
    'soundboard:create',
    'createSoundboardMapping',
    [recordOf<New<SoundboardMapping>>()],
    mapping,
  ),
  UPDATE_SOUNDBOARD_MAPPING: request(
    'soundboard:update',
    'updateSoundboardMapping',
    [changeOf<SoundboardMapping>()],
    mapping,
  ),
  DELETE_SOUNDBOARD_MAPPING: request('soundboard:delete', 'deleteSoundboardMapping', [z.string()], done),
};
