import type { Runtime } from '#runtime/runtime.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { Log } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { HostedGames } from '../hosted-games/hosted-games.ts';
import type { EngineHost } from '../mods/engine-host.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { ChooseFiles } from '../service/uploads/pick-file.ts';
import { withMembers } from '../service/with-members.ts';

const MOD_DOWNLOAD_SIGN_TIMEOUT_MS = 30_000;

interface Dependencies {
  runtime: Runtime;
  chooseFiles: ChooseFiles;
  service: Pick<ServiceClient, 'get' | 'post'>;
  hostedGames: HostedGames;
  log: Log;
}

/** What the application gives the mod engines. */
export function createDesktopHost({
  runtime,
  chooseFiles,
  service,
  hostedGames,
  log,
}: Dependencies): EngineHost {
  return {
    appDataDir: () => runtime.folders.userData,
    tempDir: () => runtime.folders.temp,
    resourcesDir: () => runtime.folders.resources,
    isDev: false,
    fetch: (url, init) => runtime.web.fetch(url, init),
    openExternal: (url) => runtime.openExternal(url),
    openPath: (target) =>
      runtime.openPath(target).then(
        () => '',
        (error) => errorText(error),
      ),
    async showOpenDialog({ title, defaultPath }) {
      const filePaths = await chooseFiles({ title, defaultPath, folders: true });
      return { canceled: filePaths.length === 0, filePaths };
    },
    log,
    async signModDownloadUrl(gameId) {
      const route = `/api/games/${encodeURIComponent(gameId)}/mod-download`;
      const answer = withMembers(
        ['url'],
        await service.get<{ url: string }>(route, { timeoutMs: MOD_DOWNLOAD_SIGN_TIMEOUT_MS }),
      );
      if (answer.ok) return answer.data.url;
      throw new Error(
        answer.code === 'NETWORK_ERROR'
          ? fillParams(GAME_FAILURES.downloadNotSigned, { reason: answer.message })
          : fillParams(GAME_FAILURES.downloadRefused, { game: gameId, reason: answer.message }),
      );
    },
    apiPost: (route, body) => service.post(route, body),
    hostedGames,
    setPartitionCookie: (partition, { url, ...cookie }) =>
      runtime.partition(partition).setCookie(url, cookie),
  };
}
