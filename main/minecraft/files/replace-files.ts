import { randomUUID } from 'node:crypto';
import { pathExists } from '#node/paths.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { listUnfinishedRuns } from '../../mods/install/change-journal.ts';
import type { NewFile } from '../../mods/install/folder-changes.ts';
import { createFolderChanges } from '../../mods/install/folder-changes.ts';
import { settleChanges, undoChanges } from '../../mods/install/undo-changes.ts';
import type { McContext } from '../context.ts';
import type { McMachine } from '../machine.ts';
import type { StoredServerConfig } from '../store.ts';
import { editedProperties, PROPERTIES_FILE, propertiesInTurn } from './properties-file.ts';
import type { RecordedFile } from './recorded-files.ts';
import { recoverWorlds } from './worlds.ts';

export interface Exchange {
  files: readonly NewFile[];
  /** What an earlier install wrote and nobody changed: replaced without a copy. */
  unchanged: readonly RecordedFile[];
  /** Those of them that are removed, unless the new files include them. */
  removable: readonly RecordedFile[];
  /** Changes the text of `server.properties`. */
  properties?: (text: string) => string;
  /** The changes to the game's record. */
  record(written: readonly RecordedFile[]): Partial<StoredServerConfig>;
}

/** Settles what a killed application left in a server's folder. Every task that changes files there starts with this. */
export async function recoverServerFiles(
  machine: McMachine,
  { serverDir, exchangeId }: StoredServerConfig,
): Promise<void> {
  await recoverWorlds(machine, serverDir);
  for (const run of await listUnfinishedRuns(serverDir)) {
    await (run.journal.owner === exchangeId ? settleChanges : undoChanges)(serverDir, run);
  }
}

/** On Windows a new name may differ from an old one in letter case alone, and be the same file. */
const comparable = (rel: string, platform: NodeJS.Platform) =>
  platform === 'linux' ? rel : rel.toLowerCase();

/**
 * Exchanges files in a server's folder, and updates the record last: all or nothing. A replaced file of the streamer's
 * is kept among the conflict backups. The caller has recovered the folder.
 */
export async function replaceServerFiles(
  { store, machine, log }: Pick<McContext, 'store' | 'machine' | 'log'>,
  gameId: string,
  { files, unchanged, removable, properties, record }: Exchange,
): Promise<StoredServerConfig> {
  const { serverDir } = store.requireServerConfig(gameId);
  if (!(await pathExists(serverDir))) throw new CodedError('NOT_FOUND', MINECRAFT_FAILURES.folderMissing);
  const keyOf = (rel: string) => comparable(rel, machine.platform);
  const ours = new Map(unchanged.map(({ rel, sha256 }) => [keyOf(rel), sha256]));
  const staying = new Set(files.map(({ rel }) => keyOf(rel)));
  const exchangeId = randomUUID();
  const changes = createFolderChanges({
    installPath: serverDir,
    owner: exchangeId,
    knownContent: (rel, sha256) => (ours.get(keyOf(rel)) === sha256 ? {} : undefined),
    signal: new AbortController().signal,
    clock: machine.clock,
  });
  // The next start or exchange cleans up what is left.
  const noteLeftover = (error: unknown) =>
    log('warn', 'Minecraft: an exchange of files is not tidied up yet', { gameId, error: errorText(error) });

  try {
    await changes.write(files);
    const { failed } = await changes.remove(removable.filter(({ rel }) => !staying.has(keyOf(rel))));
    if (failed.length)
      throw new Error(fillParams(MINECRAFT_FAILURES.notRemoved, { files: failed.join(', ') }));
    // Read only now: the streamer may have changed a setting while the files were written.
    await propertiesInTurn(serverDir, async () => {
      const content = properties && (await editedProperties(serverDir, properties));
      if (content) await changes.write([{ rel: PROPERTIES_FILE, content: [content] }], { untracked: true });
    });
    const config = await store.patchServerConfig(gameId, { ...record(changes.writtenFiles()), exchangeId });
    await changes.settle().catch(noteLeftover);
    return config;
  } catch (error) {
    await changes.undo().catch(noteLeftover);
    throw new CodedError('INSTALL_FAILED', errorText(error));
  }
}
