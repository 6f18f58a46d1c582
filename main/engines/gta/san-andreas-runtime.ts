import { createHash } from 'node:crypto';
import type { ArchiveFile } from '#node/archive.ts';
import { withArchive } from '#node/archive.ts';
import { pathExists } from '#node/paths.ts';
import type { GtaSanAndreasDeEngineConfig } from '#shared/engine-config/san-andreas.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import { downloadFile } from '../../mods/install/mod-download.ts';
import { hashFileAsync } from '../../mods/ledger/file-hash.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { getFootprint, getRuntimeOwner, runtimeFootprintOwner } from '../../mods/ledger/ledgers.ts';
import { filesByName } from '../../mods/ledger/records.ts';
import { withTemporaryArchive } from '../loader/fetch-archive.ts';
import { installLoader } from '../loader/install-loader.ts';
import type { Loader } from '../loader/loader.ts';
import { isUnfinished, trackedFilesMatch } from '../loader/loader.ts';
import { readEntry, requiredArchiveEntry } from './archive-entry.ts';
import { allExist, countExisting } from './files.ts';
import type { GtaRuntimeState } from './script-hook.ts';

export const CLEO_REDUX_RUNTIME = 'cleo-redux';
const CLEO = 'CLEO Redux';
const ASI_LOADER = 'Ultimate ASI Loader';
const PLUGINS = 'CLEO/CLEO_PLUGINS';

type Place = Pick<GtaSanAndreasDeEngineConfig, 'binariesPath'>;

const sanAndreasRuntimeRels = ({ binariesPath }: Place) => ({
  /** A proxy library: the game loads it in place of the system's, and it loads CLEO Redux. */
  loader: `${binariesPath}/version.dll`,
  cleo: `${binariesPath}/cleo_redux64.asi`,
  iniFiles: `${binariesPath}/${PLUGINS}/IniFiles64.cleo`,
  input: `${binariesPath}/${PLUGINS}/Input64.cleo`,
  cleoLicense: `${binariesPath}/CLEO/CLEO_REDUX_LICENSE.txt`,
  loaderLicense: `${binariesPath}/CLEO/ULTIMATE_ASI_LOADER_LICENSE.txt`,
  textMarker: `${binariesPath}/CLEO/CLEO_TEXT/.kelvori-runtime`,
});

export function cleoReduxLoader(installPath: string, config: Place): Loader {
  const { loader, cleo, iniFiles, input } = sanAndreasRuntimeRels(config);
  return { installPath, runtime: CLEO_REDUX_RUNTIME, mainFiles: [loader, cleo, iniFiles, input] };
}

export const sanAndreasReleaseId = ({ runtimes }: Pick<GtaSanAndreasDeEngineConfig, 'runtimes'>): string =>
  `${runtimes.cleoRedux.version}+ual-${runtimes.ultimateAsiLoader.version}`;

/** A complete runtime of the streamer's own also counts as present. */
export async function inspectSanAndreasRuntime(folder: string, config: Place): Promise<GtaRuntimeState> {
  const { mainFiles } = cleoReduxLoader(folder, config);
  const owner = getRuntimeOwner(folder, CLEO_REDUX_RUNTIME);
  const footprint = getFootprint(folder, runtimeFootprintOwner(CLEO_REDUX_RUNTIME));
  const existing = await countExisting(folder, mainFiles);
  const isWhole = existing === mainFiles.length;
  const isChanged = owner?.managedByUs === true && !(await trackedFilesMatch(folder, mainFiles, footprint));
  return {
    present: isWhole && !isChanged,
    baselineRequired: false,
    needsRepair: (existing > 0 && !isWhole) || isChanged,
    releaseId: owner?.releaseId ?? null,
  };
}

const sha256 = (content: Uint8Array): string => createHash('sha256').update(content).digest('hex');

function verify(what: string, expected: string, found: string | null): void {
  if (expected.toLowerCase() === found) return;
  throw new Error(`${what} failed SHA-256 verification (expected ${expected}, got ${found}).`);
}

/** The license from the tool's archive, or else a line that names its source. */
async function licenseText(
  archive: readonly ArchiveFile[],
  tool: string,
  { version, url }: { version: string; url: string },
): Promise<Buffer> {
  const file = archive.find(({ name }) => /(^|\/)(licen[cs]e|copying)[^/]*$/i.test(name));
  return file ? readEntry(file) : Buffer.from(`${tool} ${version}, from ${url}\n`);
}

/** All files for the game's folder, keyed by path. */
async function readRuntime(
  config: GtaSanAndreasDeEngineConfig,
  cleoArchive: readonly ArchiveFile[],
  loaderArchive: readonly ArchiveFile[],
): Promise<Map<string, Buffer>> {
  const { cleoRedux, ultimateAsiLoader } = config.runtimes;
  const rels = sanAndreasRuntimeRels(config);
  const cleo = await requiredArchiveEntry(cleoArchive, 'cleo_redux64.asi', CLEO);
  const iniFiles = await requiredArchiveEntry(cleoArchive, `${PLUGINS}/IniFiles64.cleo`, CLEO);
  const input = await requiredArchiveEntry(cleoArchive, `${PLUGINS}/Input64.cleo`, CLEO);
  const loader = await requiredArchiveEntry(loaderArchive, 'dinput8.dll', ASI_LOADER);
  verify(`${CLEO} runtime`, cleoRedux.runtimeSha256, sha256(cleo));
  verify(`${CLEO} IniFiles plugin`, cleoRedux.iniFilesSha256, sha256(iniFiles));
  verify(`${CLEO} Input plugin`, cleoRedux.inputSha256, sha256(input));
  verify(`${ASI_LOADER} binary`, ultimateAsiLoader.loaderSha256, sha256(loader));
  const marker = `Managed by Kelvori; keeps CLEO_TEXT available for CLEO Redux ${cleoRedux.version}.\n`;
  return new Map([
    [rels.loader, loader],
    [rels.cleo, cleo],
    [rels.iniFiles, iniFiles],
    [rels.input, input],
    [rels.cleoLicense, await licenseText(cleoArchive, CLEO, cleoRedux)],
    [rels.loaderLicense, await licenseText(loaderArchive, ASI_LOADER, ultimateAsiLoader)],
    [rels.textMarker, Buffer.from(marker)],
  ]);
}

/** The streamer's own files, which the runtime has to work with. Damaged files of ours aren't included. */
async function findTheirs(folder: string, files: ReadonlyMap<string, Buffer>): Promise<string[]> {
  const known = filesByName(getFootprint(folder, runtimeFootprintOwner(CLEO_REDUX_RUNTIME)));
  const mayBeLeftOver = isUnfinished(getRuntimeOwner(folder, CLEO_REDUX_RUNTIME));
  const theirs: string[] = [];
  for (const [rel, content] of files) {
    const path = placeOf(folder, rel);
    const isOurs =
      known.get(rel.toLowerCase())?.preexisted === false ||
      (mayBeLeftOver && (await hashFileAsync(path)) === sha256(content));
    if (!isOurs && (await pathExists(path))) theirs.push(rel);
  }
  return theirs;
}

/** Installs exactly the releases that the game pins, around whatever the streamer has there. */
export async function installSanAndreasRuntime(
  folder: string,
  config: GtaSanAndreasDeEngineConfig,
  signal: AbortSignal,
): Promise<void> {
  const loader = cleoReduxLoader(folder, config);
  const isOurs = getRuntimeOwner(folder, CLEO_REDUX_RUNTIME)?.managedByUs;
  if (!isOurs && (await allExist(folder, loader.mainFiles))) return;

  const { cleoRedux, ultimateAsiLoader } = config.runtimes;
  const files = await withTemporaryArchive('cleo-redux', (cleoPath) =>
    withTemporaryArchive('ultimate-asi-loader', async (loaderPath) => {
      await downloadFile(cleoRedux.url, cleoPath, { signal });
      await downloadFile(ultimateAsiLoader.url, loaderPath, { signal });
      for (const [tool, { version, sha256: expected }, path] of [
        [CLEO, cleoRedux, cleoPath],
        [ASI_LOADER, ultimateAsiLoader, loaderPath],
      ] as const) {
        verify(`${tool} ${version} archive`, expected, await hashFileAsync(path, { bypassCache: true }));
      }
      const options = { allowDuplicates: true };
      return withArchive(
        cleoPath,
        (cleoArchive) =>
          withArchive(
            loaderPath,
            (loaderArchive) => readRuntime(config, cleoArchive, loaderArchive),
            options,
          ),
        options,
      );
    }),
  );

  const theirs = await findTheirs(folder, files);
  await installLoader({
    ...loader,
    files: [...files]
      .filter(([rel]) => !theirs.includes(rel))
      .map(([rel, content]) => ({ rel, content: [content] })),
    theirs,
    incomplete: LOADER_FAILURES.sanAndreasIncomplete,
    record: {
      managedByUs: true,
      releaseId: sanAndreasReleaseId(config),
      sourceUrl: cleoRedux.url,
      installedAt: new Date().toISOString(),
    },
    signal,
  });
}
