/*
 * Reads what blocks a game's mod, clears it, and opens system pages. Unblocking takes a verdict
 * that may be null but not missing, and answers with a count. Hashing a URL differs from the rest:
 * it answers a bare string without an IpcResult.
 */
import { z } from 'zod';
import type { InjectionState, SmartAppControlState } from '../games/mod-diagnostics.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

/**
 * `opened` can be false within a successful result, so a caller checks both.
 */
const opened = answers<IpcResult<{ opened: boolean }>>();

/** What keeps a mod from loading, and the way to the system's pages that help. */
export const modRows = {
  GET_INJECTION_STATE: request(
    'mod:get-injection-state',
    'getInjectionState',
    [z.string()],
    answers<IpcResult<InjectionState>>(),
  ),
  UNBLOCK_MOD: request(
    'mod:unblock',
    'unblockMod',
    [z.object({ gameId: z.string(), verdict: z.string().nullable() })],
    answers<IpcResult<{ cleared: number }>>(),
  ),
  OPEN_AV_EXCLUSIONS: request('mod:open-av-exclusions', 'openAntivirusExclusions', [], opened),
  GET_SMART_APP_CONTROL: request(
    'mod:get-smart-app-control',
    'getSmartAppControl',
    [],
    answers<IpcResult<{ state: SmartAppControlState }>>(),
  ),
  OPEN_SMART_APP_CONTROL: request('mod:open-smart-app-control', 'openSmartAppControl', [], opened),
  HASH_SOURCE_URL: request('mod:hash-source-url', 'hashSourceUrl', [z.string()], answers<string>()),
};
