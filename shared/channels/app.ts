import type { UpdateCheckResult } from '../app/auto-update.ts';
import type { IpcResult } from '../result.ts';
import { answers, notice, request, unchecked } from './row.ts';

const done = answers<IpcResult<{ success: true }>>();

export const appRows = {
  GET_APP_VERSION: request(
    'app:get-version',
    'getAppVersion',
    [],
    answers<{ version: string; dev: boolean }>(),
  ),
  GET_API_BASE_URL: request('app:get-api-base-url', 'getApiBaseUrl', [], answers<{ url: string }>()),
  CLEAR_CACHE: request('app:clear-cache', 'clearCache', [], done),
  COPY_TEXT: request('app:copy-text', 'copyText', [unchecked<string>()], done),
  QUIT_APP: notice('app:quit', 'quitApp', []),
  OPEN_URL: request('shell:open-url', 'openUrl', [unchecked<string>()], done),
  UPDATE_CHECK: request('update:check', null, [], answers<IpcResult<UpdateCheckResult>>()),
};
