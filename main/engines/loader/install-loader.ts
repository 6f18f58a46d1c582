import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { FolderChanges, NewFile, WrittenFile } from '../../mods/install/folder-changes.ts';
import { withRecordedChanges } from '../../mods/install/recorded-changes.ts';
import { buildFootprintFilesAsync } from '../../mods/ledger/footprint-files.ts';
import {
  clearRuntimeOwner,
  completeInstall,
  getRuntimeOwner,
  runtimeFootprintOwner,
  setRuntimeOwner,
} from '../../mods/ledger/ledgers.ts';
import type { Footprint, FootprintFile, RuntimeOwner } from '../../mods/ledger/records.ts';
import { filesByName, ownedFiles } from '../../mods/ledger/records.ts';
import type { Loader } from './loader.ts';
import { fingerprintOf, isUnfinished, loaderFootprint, trackedFilesMatch } from './loader.ts';

export interface LoaderInstall extends Loader {
  /** They replace whatever is there. */
  files: readonly NewFile[];
  /** Settings and lists, which the streamer changes as well: they are kept when the loader is removed. */
  lasting?: readonly NewFile[];
  /** The streamer's own files that the loader uses. They stay as they are. */
  theirs?: readonly string[];
  /** The loader doesn't run without them. By default the main files. */
  required?: readonly string[];
  /** The message for the streamer when one of these is missing in the end. */
  incomplete: string;
  record: Omit<RuntimeOwner, 'fingerprint'>;
  signal: AbortSignal;
  clock?: Clock;
}

/**
 * Removes files that only the last version had. Returns those that stay in the footprint: they have a backup to
 * restore, or couldn't be removed.
 */
async function retireLastVersion(
  changes: FolderChanges,
  prior: Footprint | null,
  files: FootprintFile[],
): Promise<FootprintFile[]> {
  const present = filesByName({ files });
  const dropped = (prior?.files ?? []).filter(({ rel }) => !present.has(rel.toLowerCase()));
  const { failed } = await changes.remove(ownedFiles({ files: dropped }));
  return dropped.filter(({ rel, backup }) => backup || failed.includes(rel));
}

/**
 * Installs or updates a mod loader, all or nothing: a failure leaves folder and ledgers as they were. The caller has
 * settled what an earlier operation left in the folder.
 */
export async function installLoader(install: LoaderInstall): Promise<void> {
  const { installPath, runtime, files, lasting = [], theirs = [], record, signal } = install;
  const { required = install.mainFiles, incomplete, clock = realClock } = install;
  const owner = runtimeFootprintOwner(runtime);
  const priorRecord = getRuntimeOwner(installPath, runtime);
  const prior = await loaderFootprint(install);
  const priorFiles = filesByName(prior);

  const claim = ({ rel, sha256, preexisted, shared, backup }: WrittenFile): FootprintFile => {
    const known = priorFiles.get(rel.toLowerCase());
    // An interrupted install left files that are in no footprint. They equal the new ones.
    const isLeftOver = !known && !backup && isUnfinished(priorRecord);
    const isOurs = !shared && (!preexisted || known?.preexisted === false || isLeftOver);
    return { rel, sha256, preexisted: !isOurs, ...(!isOurs && backup && { backup }) };
  };

  /** A file of the last version's that stays may still have one of the streamer's to give back. */
  const withKnownBackup = (file: FootprintFile): FootprintFile => {
    const known = priorFiles.get(file.rel.toLowerCase());
    return known?.backup && known.sha256 === file.sha256 ? known : file;
  };

  const restoreRecords = () => {
    if (priorRecord) setRuntimeOwner(installPath, runtime, priorRecord);
    else clearRuntimeOwner(installPath, runtime);
  };
  const order = { installPath, owner, runtime, prior, restoreRecords, signal, clock };
  await withRecordedChanges(order, async (changes) => {
    // Without a fingerprint the install counts as unfinished, should the process be killed.
    const begun = { ...priorRecord, managedByUs: record.managedByUs, fingerprint: '' };
    setRuntimeOwner(installPath, runtime, begun);
    await changes.write(files);
    if (lasting.length) await changes.write(lasting, { shared: true });
    const preexistedRels = new Set(theirs);
    const used = await buildFootprintFilesAsync(installPath, theirs, { preexistedRels });
    const present = [...changes.writtenFiles().map(claim), ...used.map(withKnownBackup)];
    const all = [...present, ...(await retireLastVersion(changes, prior, present))];
    if (!(await trackedFilesMatch(installPath, required, { files: all }))) throw new Error(incomplete);
    const fingerprint = (await fingerprintOf(install)) ?? '';
    signal.throwIfAborted();
    completeInstall(installPath, owner, all, runtime);
    setRuntimeOwner(installPath, runtime, { ...record, fingerprint });
  });
}
