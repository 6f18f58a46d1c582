import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { extractZipSafely } from '#node/archive.ts';
import { pathExists } from '#node/paths.ts';
import { parseKvrInternalEngineConfig } from '#shared/engine-config/hosted-games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { DEFAULT_ENTRY } from '../../hosted-games/hosted-games.ts';
import type { ModInstallResult } from '../../mods/engine-handler.ts';
import { getEngineHost } from '../../mods/engine-host.ts';
import { downloadFileWithNet, resolveModDownloadUrl } from '../../mods/install/mod-download.ts';
import { restoreFootprint } from '../../mods/install/recover-folder.ts';
import { hashSourceUrl } from '../../mods/ledger/file-hash.ts';
import { buildFootprintFilesAsync } from '../../mods/ledger/footprint-files.ts';
import { completeInstall, getFootprint, setInstall } from '../../mods/ledger/ledgers.ts';
import type { FootprintFile } from '../../mods/ledger/records.ts';
import { incomingDir, internalGameDir, replaceBundle } from './bundle-folder.ts';

export const entryOf = ({ engineConfig }: Pick<CatalogGame, 'engineConfig'>): string =>
  parseKvrInternalEngineConfig(engineConfig)?.entry ?? DEFAULT_ENTRY;

/** Downloads a bundle and unpacks it into an empty folder; returns its files. */
async function installBundleArchiveHashed(
  folder: string,
  url: string,
  signal: AbortSignal,
): Promise<FootprintFile[]> {
  const archive = join(getEngineHost().tempDir(), `kvr-internal-${Date.now()}.zip`);
  const rels: string[] = [];
  try {
    await downloadFileWithNet(url, archive, { signal });
    await rm(folder, { recursive: true, force: true });
    await mkdir(folder, { recursive: true });
    await extractZipSafely(archive, { dir: folder, signal, onEntry: ({ name }) => void rels.push(name) });
  } finally {
    await rm(archive, { force: true }).catch(() => {});
  }
  return buildFootprintFilesAsync(folder, rels);
}

/** Writes both records, or none. */
function record({ id, modFileUrl = '' }: CatalogGame, folder: string, files: FootprintFile[]): void {
  const prior = getFootprint(folder, id);
  completeInstall(folder, id, files);
  try {
    setInstall(id, { path: folder, sourceHash: hashSourceUrl(modFileUrl) });
  } catch (error) {
    restoreFootprint(folder, id, prior);
    throw error;
  }
}

/** The installed game stays playable until the new one is complete. */
export async function installBundle(game: CatalogGame, signal: AbortSignal): Promise<ModInstallResult> {
  if (!game.modFileUrl) throw new Error(`No bundle URL configured for ${game.id}`);
  const folder = internalGameDir(game);
  const incoming = incomingDir(folder);
  try {
    const files = await installBundleArchiveHashed(incoming, await resolveModDownloadUrl(game), signal);
    const entry = entryOf(game);
    if (!(await pathExists(join(incoming, entry))))
      throw new Error(`${game.name}'s download has no ${entry}`);
    signal.throwIfAborted();
    getEngineHost().hostedGames?.closeInternalGameWindow(game.id);
    await replaceBundle(folder, () => record(game, folder, files));
    return { success: true, filesWritten: files.length };
  } finally {
    await rm(incoming, { recursive: true, force: true }).catch(() => {});
  }
}
