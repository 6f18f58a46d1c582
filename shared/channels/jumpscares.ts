/*
 * Reads, changes and switches jumpscares. A new mapping goes through `recordOf`, which asks for an
 * object but checks no field. A change goes through `changeOf`, which also wants an id that isn't
 * empty: { id: '' } is refused, while { id: '7', extra: 1 } passes and keeps `extra`.
 */
import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type { JumpscareMapping } from '../rules/effects.ts';
import type { New } from './records.ts';
import { changeOf, recordOf } from './records.ts';
import { answers, request } from './row.ts';

const done = answers<IpcResult<{ success: true }>>();
/**
 * Creating and updating both answer with a full mapping, not just with the fields that were sent,
 * so a caller can replace its own copy.
 */
const mapping = answers<IpcResult<JumpscareMapping>>();

export const jumpscareRows = {
  GET_JUMPSCARE_SETTINGS: request(
    'jumpscare:get-settings',
    'getJumpscareSettings',
    [],
    answers<IpcResult<{ enabled: boolean }>>(),
  ),
  SET_JUMPSCARE_ENABLED: request('jumpscare:set-enabled', 'setJumpscareEnabled', [z.boolean()], done),
  GET_JUMPSCARE_MAPPINGS: request(
    'jumpscare:get',
    'getJumpscareMappings',
    [],
    /** How many pictures the account keeps; null when the service doesn't tell. */
    answers<IpcResult<{ mappings: JumpscareMapping[]; images: { used: number } | null }>>(),
  ),
  CREATE_JUMPSCARE_MAPPING: request(
    'jumpscare:create',
    'createJumpscareMapping',
    [recordOf<New<JumpscareMapping>>()],
    mapping,
  ),
  UPDATE_JUMPSCARE_MAPPING: request(
    'jumpscare:update',
    'updateJumpscareMapping',
    [changeOf<JumpscareMapping>()],
    mapping,
  ),
  DELETE_JUMPSCARE_MAPPING: request('jumpscare:delete', 'deleteJumpscareMapping', [z.string()], done),
  PICK_JUMPSCARE_MEDIA: request(
    'jumpscare:pick-media',
    'pickJumpscareMedia',
    [],
    answers<IpcResult<{ url: string; fileName?: string }>>(),
  ),
};
