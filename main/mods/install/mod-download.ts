import { copyFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { DownloadOptions } from '#node/download.ts';
import { DownloadError, download } from '#node/download.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fillParams } from '#shared/text-key.ts';
import { getEngineHost } from '../engine-host.ts';
import { inPlainWords } from './write-failure.ts';

/** Files in the service's own storage need a signed address. */
const PUBLIC_MODS_URL_MARKER = '/object/public/mods/';

/** The current download address of the game's mod; it may expire after a few minutes. */
export async function resolveModDownloadUrl(game: Pick<CatalogGame, 'id' | 'modFileUrl'>): Promise<string> {
  const { id, modFileUrl } = game;
  if (!modFileUrl) throw new Error(fillParams(GAME_FAILURES.noModFile, { game: id }));
  return modFileUrl.includes(PUBLIC_MODS_URL_MARKER) ? getEngineHost().signModDownloadUrl(id) : modFileUrl;
}

type ModDownloadOptions = Pick<DownloadOptions, 'idleTimeoutMs' | 'signal' | 'clock' | 'sha256' | 'size'>;

/** Turns a failed download into a message for the streamer. */
function explained(error: unknown): unknown {
  if (!(error instanceof DownloadError)) return error;
  const { code, cause } = error;
  const networkError = /net::ERR_[A-Z0-9_]+/.exec(String((cause as Error | undefined)?.message))?.[0];
  const explain = (message: string) => new Error(message, { cause: error });
  if (code === 'STALLED') return explain(GAME_FAILURES.downloadStalled);
  if (code === 'REFUSED_ADDRESS') return explain(GAME_FAILURES.downloadInsecure);
  if (networkError) {
    const text = code === 'UNREACHABLE' ? GAME_FAILURES.downloadNotReached : GAME_FAILURES.downloadCutOff;
    return explain(fillParams(text, { reason: networkError }));
  }
  if (code === 'INTERRUPTED') return explain(GAME_FAILURES.downloadInterrupted);
  return code === 'UNREACHABLE' ? cause : error;
}

async function fetchTo(url: string, destination: string, options: DownloadOptions): Promise<void> {
  if (getEngineHost().allowFileUrls && url.startsWith('file:')) {
    await copyFile(fileURLToPath(url), destination);
    return;
  }
  await download(url, destination, options)
    .catch(inPlainWords(GAME_FAILURES.theDownload))
    .catch((error) => {
      throw explained(error);
    });
}

/** Through the application's network stack, with its proxies and certificates: for the mods themselves. */
export const downloadFileWithNet = (
  url: string,
  destination: string,
  options: ModDownloadOptions = {},
): Promise<void> =>
  fetchTo(url, destination, { ...options, fetch: (address, init) => getEngineHost().fetch(address, init) });

/** Checks each redirect before it follows it: for loaders from release hosts. */
export const downloadFile = (
  url: string,
  destination: string,
  options: ModDownloadOptions = {},
): Promise<void> => fetchTo(url, destination, options);
