/*
 * Installs and inspects ChaosMod V, the plugin that some GTA V mods need in one certain build. The
 * pin from the game's config gives the release and, optionally, the hash of the plugin. An install
 * first decides whether anything has to be done, then downloads the archive, verifies the plugin
 * in it, and hands the chosen files to the loader installer. Inspection compares the hash of the
 * plugin on disk with the pin, and detection and the conflict check build on its result.
 */
import { createHash } from 'node:crypto';
import type { ArchiveFile } from '#node/archive.ts';
import { withArchive } from '#node/archive.ts';
import { pathExists } from '#node/paths.ts';
import type { ChaosModVPin } from '#shared/engine-config/gta-v.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { getEngineHost } from '../../mods/engine-host.ts';
import { downloadFile } from '../../mods/install/mod-download.ts';
import { hashFileAsync } from '../../mods/ledger/file-hash.ts';
import { computeInheritableRels, placeOf } from '../../mods/ledger/footprint-files.ts';
import { getFootprint, getRuntimeOwner, runtimeFootprintOwner } from '../../mods/ledger/ledgers.ts';
import { fetchPersistently, withTemporaryArchive } from '../loader/fetch-archive.ts';
import { installLoader } from '../loader/install-loader.ts';
import type { Loader } from '../loader/loader.ts';
import { isLoaderUnchanged, isUnfinished } from '../loader/loader.ts';
import { outsideSources } from '../loader/outside-sources.ts';
import { readEntry } from './archive-entry.ts';

/**
 * The name under which the ledger keeps this loader's owner and footprint. With another value,
 * existing installs would no longer be recognised.
 */
const CHAOSMOD_RUNTIME = 'chaosmodv';
export const CHAOS_MOD_PLUGIN = 'ChaosMod.asi';
/** Its settings and data. */
export const CHAOS_MOD_FOLDER = 'chaosmod';

export const chaosModLoader = (installPath: string): Loader => ({
  installPath,
  runtime: CHAOSMOD_RUNTIME,
  mainFiles: [CHAOS_MOD_PLUGIN],
});

export const hasChaosMod = (folder: string): Promise<boolean> =>
  pathExists(placeOf(folder, CHAOS_MOD_PLUGIN));

export interface ChaosModState {
  present: boolean;
  /** It is the build that the game's mod works with. */
  compatible: boolean;
  /** Null when any build will do. */
  fingerprint: string | null;
}

export async function inspectChaosMod(folder: string, pin: ChaosModVPin | undefined): Promise<ChaosModState> {
  const present = await hasChaosMod(folder);
  // Without a pinned hash any plugin that is present counts as compatible, and the file isn't
  // hashed. An absent plugin is never compatible.
  if (!present || !pin?.sha256) return { present, compatible: present, fingerprint: null };
  const fingerprint = await hashFileAsync(placeOf(folder, CHAOS_MOD_PLUGIN));
  return { present, compatible: fingerprint === pin.sha256.toLowerCase(), fingerprint };
}

/** The address of the pinned release, never of a newer one. */
function chaosModDownload({ sourceRepo, tag, asset }: ChaosModVPin) {
  // The address from the environment counts only in development. When it is unset or empty, the
  // release address is used.
  const development = getEngineHost().isDev && process.env.KVR_DEV_CHAOSMOD_URL;
  const released = `${outsideSources().releaseFiles}/${sourceRepo}/releases/download/${tag}/${asset}`;
  return { version: tag, downloadUrl: development || released };
}

async function acquireChaosModZip(
  pin: ChaosModVPin,
  gameId: string,
  archive: string,
  signal: AbortSignal,
): Promise<void> {
  const { version, downloadUrl } = chaosModDownload(pin);
  const download = {
    name: 'ChaosMod V',
    gameId,
    // The tag stays the pinned one even when the development address is used.
    facts: () => ({ tag: version, url: downloadUrl }),
    explain: (reason: string) => fillParams(LOADER_FAILURES.chaosModNotLoaded, { reason }),
    signal,
  };
  await fetchPersistently(download, () => downloadFile(downloadUrl, archive, { signal }));
}

async function verifyBuild({ tag, sha256 }: ChaosModVPin, archive: readonly ArchiveFile[]): Promise<void> {
  // Without a pinned hash every archive passes, even one that lacks the plugin.
  if (!sha256) return;
  const plugin = archive.find(({ name }) => name === CHAOS_MOD_PLUGIN);
  // The hash is that of the plugin inside the archive, not of the zip. If the plugin is missing,
  // the text put here can't equal a hash, so both cases end in the same error.
  const found = plugin
    ? createHash('sha256')
        .update(await readEntry(plugin))
        .digest('hex')
    : `missing ${CHAOS_MOD_PLUGIN}`;
  if (found === sha256.toLowerCase()) return;
  throw new Error(`ChaosMod V ${tag} failed compatibility verification (expected ${sha256}, got ${found})`);
}

/** An existing one is kept, unless it is ours and of another build, or its install was interrupted. */
async function isToBeInstalled(folder: string, pin: ChaosModVPin): Promise<boolean> {
  const { present, compatible } = await inspectChaosMod(folder, pin);
  const owner = getRuntimeOwner(folder, CHAOSMOD_RUNTIME);
  if (!present || isUnfinished(owner)) return true;
  // An incompatible build is replaced only if we manage it and its files are unchanged. One that
  // the streamer installed stays, and shows up as a conflict instead.
  return !compatible && Boolean(owner?.managedByUs) && isLoaderUnchanged(chaosModLoader(folder));
}

export async function installChaosMod(
  folder: string,
  pin: ChaosModVPin,
  gameId: string,
  signal: AbortSignal,
): Promise<void> {
  if (!(await isToBeInstalled(folder, pin))) return;
  // Read before anything is written, because after the install the plugin would be present in
  // either case.
  const isUpdate = await hasChaosMod(folder);
  const prior = getFootprint(folder, runtimeFootprintOwner(CHAOSMOD_RUNTIME));
  await withTemporaryArchive('chaosmod', async (path) => {
    await acquireChaosModZip(pin, gameId, path, signal);
    await withArchive(path, async (archive) => {
      await verifyBuild(pin, archive);
      // Everything else in the archive, such as a readme at its top, is left out.
      const files = archive.filter(
        ({ name }) => name === CHAOS_MOD_PLUGIN || name.startsWith(`${CHAOS_MOD_FOLDER}/`),
      );
      // An update leaves the settings that the streamer has made.
      const unchanged = await computeInheritableRels(folder, prior);
      // Files that an update must not overwrite. For example, a settings file in chaosmod that
      // exists and isn't among the unchanged ones is kept, while one that doesn't exist yet is
      // installed. The plugin itself is always replaced.
      const theirs: string[] = [];
      for (const { name } of files) {
        if (!isUpdate || name === CHAOS_MOD_PLUGIN || unchanged.has(name)) continue;
        if (await pathExists(placeOf(folder, name))) theirs.push(name);
      }
      // Runs while the archive is still open, since the contents are read from it. The kept files
      // are passed along by name, without content.
      await installLoader({
        ...chaosModLoader(folder),
        files: files
          .filter(({ name }) => !theirs.includes(name))
          .map((file) => ({ rel: file.name, content: file.read() })),
        theirs,
        incomplete: fillParams(LOADER_FAILURES.chaosModVanished, { file: CHAOS_MOD_PLUGIN }),
        record: { managedByUs: true },
        signal,
      });
    });
  });
}
