import type { Api } from '#shared/channels/table.ts';
import type { IpcResult } from '#shared/result.ts';
import type { AutoUpdateStatus } from './auto-update.ts';

type Push<T> = (listener: (payload: T) => void) => () => void;

/** What only some builds offer, so ask before you call. */
interface OptionalApi {
  quitApp(): void;
  copyText(text: string): Promise<IpcResult<{ success: true }>>;
  getAutoUpdateStatus(): Promise<AutoUpdateStatus>;
  checkForUpdates(): Promise<unknown>;
  installUpdate(): Promise<unknown>;
  onAutoUpdateChecking: Push<undefined>;
  onAutoUpdateAvailable: Push<{ version: string }>;
  onAutoUpdateProgress: Push<{ percent: number; bytesPerSecond: number }>;
  onAutoUpdateNotAvailable: Push<undefined>;
  onAutoUpdateDownloaded: Push<{ version: string }>;
  onAutoUpdateError: Push<{ message: string }>;
  onInternalGameState: Push<{ gameId: string; open: boolean; ready: boolean }>;
}

export type LauncherApi = Api & Partial<OptionalApi>;

declare global {
  interface Window {
    /** The bridge to the main process, there before the interface's first statement. */
    api: LauncherApi;
  }
}

export const api = window.api;
