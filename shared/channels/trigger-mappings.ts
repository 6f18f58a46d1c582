/*
 * Declares the requests that list, create, change, delete and reorder trigger mappings, and those
 * that share a set of them by code. Reordering answers with a list of mappings, not with bare
 * success. On the sharing side, a lookup yields a preview and an import takes the code with a
 * mode.
 */
import { z } from 'zod';
import type { LivePlatform } from '../live/platforms.ts';
import type { IpcResult } from '../result.ts';
import type { MappingShare, MappingSharePreview, SharedMappings } from '../rules/mapping-share.ts';
import type { TriggerMapping, TriggerMappingInput } from '../rules/trigger-mapping.ts';
import type { New } from './records.ts';
import { changeOf, recordOf } from './records.ts';
import { answers, request } from './row.ts';

/**
 * Serves for different things: the argument of the list, the mapping to delete and the argument of
 * a share lookup. The compiler sees just a string in each.
 */
const text = z.string();
const mapping = answers<IpcResult<TriggerMapping>>();

/**
 * Reading a share may answer null, while creating one is typed to yield a share, so only readers
 * have to handle its absence.
 */
export const triggerMappingRows = {
  GET_TRIGGER_MAPPINGS: request(
    'trigger-mappings:get',
    'getTriggerMappings',
    [text],
    answers<IpcResult<TriggerMapping[]>>(),
  ),
  CREATE_TRIGGER_MAPPING: request(
    'trigger-mappings:create',
    'createTriggerMapping',
    [recordOf<New<TriggerMappingInput>>()],
    mapping,
  ),
  UPDATE_TRIGGER_MAPPING: request(
    'trigger-mappings:update',
    'updateTriggerMapping',
    [changeOf<TriggerMappingInput>()],
    mapping,
  ),
  DELETE_TRIGGER_MAPPING: request(
    'trigger-mappings:delete',
    'deleteTriggerMapping',
    [text],
    answers<IpcResult<{ success: true }>>(),
  ),
  REORDER_TRIGGER_MAPPINGS: request(
    'trigger-mappings:reorder',
    'reorderTriggerMappings',
    [recordOf<{ gameId: string; platform: LivePlatform; orderedIds: string[] }>()],
    answers<IpcResult<TriggerMapping[]>>(),
  ),
  MAPPING_SHARE_GET: request(
    'mapping-share:get',
    'getMappingShare',
    [text],
    answers<IpcResult<MappingShare | null>>(),
  ),
  MAPPING_SHARE_CREATE: request(
    'mapping-share:create',
    'createMappingShare',
    [recordOf<{ gameId: string; regenerate?: boolean }>()],
    answers<IpcResult<MappingShare>>(),
  ),
  MAPPING_SHARE_LOOKUP: request(
    'mapping-share:lookup',
    'lookupMappingShare',
    [text],
    answers<IpcResult<MappingSharePreview>>(),
  ),
  MAPPING_SHARE_IMPORT: request(
    'mapping-share:import',
    'importMappingShare',
    [recordOf<{ code: string; mode: 'merge' | 'replace' }>()],
    answers<IpcResult<SharedMappings>>(),
  ),
};
