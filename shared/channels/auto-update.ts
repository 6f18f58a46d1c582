import type { AutoUpdateState } from '../app/auto-update.ts';
import type { IpcResult } from '../result.ts';
import { answers, push, request } from './row.ts';

const nothing = answers<undefined>();
const version = answers<{ version: string }>();

export const autoUpdateRows = {
  AUTO_UPDATE_GET_STATUS: request(
    'auto-update:get-status',
    'getAutoUpdateStatus',
    [],
    answers<AutoUpdateState>(),
  ),
  AUTO_UPDATE_CHECK: request('auto-update:check', 'checkForUpdates', [], nothing),
  /** The application closes; only a refusal finds somebody who reads it. */
  AUTO_UPDATE_INSTALL: request(
    'auto-update:install',
    'installUpdate',
    [],
    answers<IpcResult<{ success: true }>>(),
  ),
  AUTO_UPDATE_CHECKING: push('auto-update:checking', 'onAutoUpdateChecking', 'main', nothing),
  AUTO_UPDATE_NOT_AVAILABLE: push('auto-update:not-available', 'onAutoUpdateNotAvailable', 'main', nothing),
  AUTO_UPDATE_AVAILABLE: push('auto-update:available', 'onAutoUpdateAvailable', 'main', version),
  AUTO_UPDATE_PROGRESS: push(
    'auto-update:progress',
    'onAutoUpdateProgress',
    'main',
    answers<{ percent: number; bytesPerSecond: number }>(),
  ),
  AUTO_UPDATE_DOWNLOADED: push('auto-update:downloaded', 'onAutoUpdateDownloaded', 'main', version),
  AUTO_UPDATE_ERROR: push('auto-update:error', 'onAutoUpdateError', 'main', answers<{ message: string }>()),
};
