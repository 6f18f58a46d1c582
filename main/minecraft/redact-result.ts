import type { McServerConfig, McServerState } from '#shared/minecraft/server.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { StoredServerState } from './server/servers.ts';
import type { StoredServerConfig } from './store.ts';

const withoutPassword = ({ rconPassword: _, ...config }: StoredServerConfig): McServerConfig => config;

/** Removes the RCON password, which gives full control of the server, from what the interface gets. */
export function redactMcResult(result: IpcResult<StoredServerConfig>): IpcResult<McServerConfig>;
export function redactMcResult(result: IpcResult<StoredServerState>): IpcResult<McServerState>;
export function redactMcResult(
  result: IpcResult<StoredServerConfig | StoredServerState>,
): IpcResult<McServerConfig | McServerState> {
  if (!result.ok) return result;
  const { data } = result;
  if ('serverDir' in data) return ok(withoutPassword(data));
  return ok({ ...data, config: data.config && withoutPassword(data.config) });
}
