/*
 * Provides a Java runtime of the application's own. ensureJavaRuntime searches, downloads and
 * installs in a queue keyed by the destination, so two setups in this process don't unpack into
 * the same folder at once. extractJavaRuntime prepares the new runtime in a staging folder and
 * moves it into place only after a Java program was found in it.
 */
import { chmod, mkdir, readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { extractZipSafely } from '#node/archive.ts';
import { pathExists } from '#node/paths.ts';
import { keyedQueue } from '#shared/async.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { isDirectory, moveAll, removeFolder } from '../files/disk.ts';
import type { McMachine } from '../machine.ts';
import { downloadJavaRuntime } from './download-java.ts';
import {
  findUsableJava,
  javaExecutableName,
  locateJavaExecutable,
  minecraftRuntimesDir,
} from './find-java.ts';
import type { DownloadWatcher } from './verified-download.ts';
import { refuseFullDisk } from './verified-download.ts';

const TAR_TIMEOUT_MS = 120_000;
/**
 * Entries that macOS adds to archives. Counted as content, they would hide that an archive has
 * just one real folder.
 */
const MAC_LITTER = /^(\._|__MACOSX$|\.DS_Store$)/;

const inTurn = keyedQueue();

/** Returns the runtime's root: the archive's only folder, else the staging folder itself. */
async function unpack(machine: McMachine, archive: string, staging: string): Promise<string> {
  // Files left by an interrupted attempt would mix with the new ones and could spoil the test for
  // a single folder.
  await removeFolder(staging);
  await mkdir(staging, { recursive: true });
  if (archive.endsWith('.zip')) await extractZipSafely(archive, { dir: staging, allowDuplicates: true });
  else await machine.execPromise('tar', ['-xzf', archive, '-C', staging], TAR_TIMEOUT_MS);
  const [first, second] = (await readdir(staging)).filter((name) => !MAC_LITTER.test(name));
  // An archive with just "jdk-21" gives that folder; one with "bin" and "lib" at its top gives the
  // staging folder.
  return first && !second && (await isDirectory(join(staging, first))) ? join(staging, first) : staging;
}

/**
 * Returns the path of the Java program in the destination. An earlier runtime is moved aside before anything of it is
 * deleted: where a running server holds it, the move fails and it stays whole.
 */
export async function extractJavaRuntime(
  machine: McMachine,
  archive: string,
  destination: string,
): Promise<string> {
  // Both lie beside the destination, under names that the search for runtimes doesn't match.
  const [staging, old] = [`${destination}.extracting`, `${destination}.old`];
  try {
    const root = await unpack(machine, archive, staging);
    const program = await locateJavaExecutable(machine, root);
    if (!program)
      throw new CodedError('EXTRACT_FAILED', `No ${javaExecutableName(machine)} found in ${archive}`);
    // Outside Windows a program needs its execute permission, whatever the unpacked file came
    // with.
    if (machine.platform !== 'win32') await chmod(join(root, program), 0o755);
    // A leftover from an earlier swap would occupy the place that the present runtime moves to.
    // Unlike the removal after the moves, this one has to succeed.
    await removeFolder(old);
    const aside = (await pathExists(destination)) ? [{ from: destination, to: old }] : [];
    await moveAll([...aside, { from: root, to: destination }]);
    await removeFolder(old).catch(() => {});
    return join(destination, program);
  } catch (error) {
    refuseFullDisk(error);
    // Such an error already has its code and message, like the one for an archive without Java.
    // Others, say from tar, get the archive and the reason added.
    if (error instanceof CodedError) throw error;
    throw new CodedError(
      'EXTRACT_FAILED',
      fillParams(MINECRAFT_FAILURES.javaNotUnpacked, { file: archive, reason: errorText(error) }),
    );
  } finally {
    // Clears the rest of a failed attempt, or the shell left once the inner folder has moved out.
    // Its own failure must not replace the result.
    await removeFolder(staging).catch(() => {});
  }
}

/** A runtime of the application's own, installed first where none suffices. A second setup waits, and finds it. */
export function ensureJavaRuntime(
  machine: McMachine,
  minimum: number,
  watcher: DownloadWatcher,
): Promise<{ path: string; label: string }> {
  const destination = join(minecraftRuntimesDir(machine), `java-${minimum}`);
  return inTurn(destination, async () => {
    // Searched within the turn, because the setup before may just have installed it. An installed
    // Java 21 also serves a minimum of 17.
    const present = await findUsableJava(machine, minimum, 'runtime');
    if (present) return { path: present.path, label: `Java ${present.major}` };
    const { path, asset } = await downloadJavaRuntime(machine, minimum, watcher);
    return { path: await extractJavaRuntime(machine, path, destination), label: asset.releaseName };
  });
}
