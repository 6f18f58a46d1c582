import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

export const appRows = {
  GET_APP_VERSION: request(
    'app:get-version',
    'getAppVersion',
    [],
    answers<{ version: string; dev: boolean }>(),
  ),
  OPEN_URL: request('shell:open-url', 'openUrl', [z.string()], answers<IpcResult<{ success: true }>>()),
};
