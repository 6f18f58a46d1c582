import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from './api.ts';
import type { AutoUpdateUiState } from './auto-update.ts';
import { deriveAutoUpdateUiState } from './auto-update.ts';
import { unwrapIpc } from './ipc-error.ts';
import { useWrite } from './query.ts';
import { appStatusKeys, systemKeys } from './query-keys.ts';
import { sendUnsaved } from './saving/lanes.ts';

export const APP_STATUS_POLL_MS = 15_000;

export const systemOpts = {
  appVersion: queryOptions({
    queryKey: systemKeys.appVersion,
    queryFn: () => api.getAppVersion(),
    staleTime: Number.POSITIVE_INFINITY,
  }),
  /** Read once; pushes bring every change. */
  autoUpdate: queryOptions({
    queryKey: systemKeys.autoUpdate,
    queryFn: async (): Promise<AutoUpdateUiState> => deriveAutoUpdateUiState(await api.getAutoUpdateStatus()),
    staleTime: Number.POSITIVE_INFINITY,
  }),
};
export const useAutoUpdateStatus = () => useQuery(systemOpts.autoUpdate);
export const useInstallUpdate = () =>
  useWrite(() => {
    sendUnsaved();
    return api.installUpdate();
  });

export const appStatusOpts = queryOptions({
  queryKey: appStatusKeys.all,
  queryFn: async () => unwrapIpc(await api.getAppStatus()),
  refetchInterval: APP_STATUS_POLL_MS,
  // Maintenance may end while the window is in the background.
  refetchIntervalInBackground: true,
  retry: false,
});
export const useAppStatus = (enabled = true) => useQuery({ ...appStatusOpts, enabled });

/** Opens a page in the streamer's browser. */
export const useOpenUrl = () => useWrite((url: string) => api.openUrl(url));

/** The address of the service that this build talks to. */
export const readServiceUrl = async (): Promise<string> => (await api.getApiBaseUrl()).url;
export const useServiceUrl = (): string | undefined =>
  useQuery({ queryKey: systemKeys.serviceUrl, queryFn: readServiceUrl, staleTime: Number.POSITIVE_INFINITY })
    .data;
