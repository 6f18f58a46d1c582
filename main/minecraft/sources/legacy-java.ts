/*
 * Finds a Java program that is new enough, or installs Liberica JDK 21. Detection runs the
 * candidates in order and takes the first whose reported version suffices. Installation downloads
 * the pinned file into a fresh temporary folder, runs the platform's own installer, and then lets
 * the same detection decide whether it worked. Installations share one queue key, so they take
 * turns.
 */
import { mkdir, mkdtemp } from 'node:fs/promises';
import { join } from 'node:path';
import { keyedQueue } from '#shared/async.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { McJava } from '#shared/minecraft/server.ts';
import { CodedError, errorText } from '#shared/result.ts';
import { runElevated } from '../../mods/install/run-elevated.ts';
import type { McContext } from '../context.ts';
import { namesIn, removeFolder } from '../files/disk.ts';
import type { McMachine } from '../machine.ts';
import { systemJavas } from './find-java.ts';
import { downloadPinned, pinnedLiberica } from './pinned-files.ts';

/** What the one Paper build of the older setup needs. */
const JAVA_MINIMUM = 21;
const INSTALLER_TIMEOUT_MS = 300_000;

const inTurn = keyedQueue();
/**
 * The installer unpacks into this folder and libericaCandidates looks in it, so both must take the
 * path from here.
 */
const unpackedDir = ({ folders }: McMachine): string => join(folders.userData, 'liberica-jdk-21');

/**
 * Only the folder names are matched; whether the program exists below them shows when tryJavaAt
 * runs it.
 */
async function programsIn(folder: string, wanted: RegExp, program: string): Promise<string[]> {
  return (await namesIn(folder))
    .filter((name) => wanted.test(name))
    .map((name) => join(folder, name, program));
}

async function libericaCandidates(machine: McMachine): Promise<string[]> {
  const { platform, env } = machine;
  if (platform === 'darwin') {
    return programsIn(
      '/Library/Java/JavaVirtualMachines',
      /liberica.*21|21.*liberica/i,
      'Contents/Home/bin/java',
    );
  }
  if (platform !== 'win32') {
    const installed = await programsIn('/usr/lib/jvm', /bellsoft.*21|21.*bellsoft/, 'bin/java');
    // The unpacked copy comes last, so an installed one that suffices is preferred.
    return [...installed, join(unpackedDir(machine), 'bin', 'java')];
  }
  // Either variable can be absent from the environment, and join throws on undefined.
  const roots = [env.ProgramFiles, env['ProgramFiles(x86)']].filter((root) => root !== undefined);
  const found = roots.map((root) => programsIn(join(root, 'BellSoft'), /^libericajdk-21/i, 'bin/java.exe'));
  return (await Promise.all(found)).flat();
}

/** The version, when the program runs and is new enough. */
async function tryJavaAt(machine: McMachine, program: string): Promise<string | null> {
  // Java prints its version to stderr. A program that is missing or fails becomes null here, then
  // an empty text, and so has no version.
  const output = await machine.execPromise(program, ['-version']).catch(() => null);
  const version = /version "(\d[\d._-]*)"/.exec(output?.stderr ?? '')?.[1];
  // Parsing stops at the first character that isn't a digit: 21.0.10 gives 21 and passes, 17.0.2
  // gives 17 and doesn't, and the old form 1.8.0_392 gives 1.
  return version && Number.parseInt(version, 10) >= JAVA_MINIMUM ? version : null;
}

export async function detectJava(machine: McMachine): Promise<McJava> {
  // One at a time, because the order decides: Javas of the system come before the Liberica
  // folders, and the first that suffices ends the search.
  for (const path of [...systemJavas(machine), ...(await libericaCandidates(machine))]) {
    const version = await tryJavaAt(machine, path);
    if (version) return { installed: true, path, version };
  }
  return { installed: false, path: null, version: null };
}

/** Windows and macOS ask for an administrator's consent; elsewhere the archive is unpacked for this user. */
export async function runInstaller(machine: McMachine, installer: string): Promise<'done' | 'declined'> {
  const timeoutMs = INSTALLER_TIMEOUT_MS;
  const run = async (program: string, args: readonly string[]) =>
    (await machine.execPromise(program, args, timeoutMs)).stdout;
  if (machine.platform === 'win32') {
    // The double quotes keep a path with spaces together as one argument.
    const commandLine = `/i "${installer}" /passive /norestart`;
    const msi = { program: "'msiexec.exe'", commandLine, window: 'Normal', timeoutMs } as const;
    return (await runElevated(msi, run)) ? 'done' : 'declined';
  }
  if (machine.platform === 'darwin') {
    // Two layers of quoting: backslashes and double quotes are escaped for the AppleScript text,
    // and its quoted form then protects the path from the shell.
    const path = `quoted form of "${installer.replace(/[\\"]/g, '\\$&')}"`;
    const script = `do shell script "installer -pkg " & ${path} & " -target /" with administrator privileges`;
    await run('osascript', ['-e', script]);
  } else {
    // Dropping the archive's top folder puts bin/java directly where libericaCandidates expects
    // it. The target folder must exist already, since tar doesn't create it.
    await run('tar', ['-xzf', installer, '-C', unpackedDir(machine), '--strip-components=1']);
  }
  return 'done';
}

/**
 * The error for each way in which the installer can end, used only when no suitable Java is found
 * afterwards.
 */
const WHY_MISSING = {
  done: ['INSTALL_VERIFY_FAILED', MINECRAFT_FAILURES.javaNotDetected],
  declined: ['INSTALL_DECLINED', MINECRAFT_FAILURES.javaDeclined],
  failed: ['INSTALL_FAILED', MINECRAFT_FAILURES.javaNotInstalled],
} as const;

/** Installs Liberica JDK 21, and returns the path of its Java program. */
export const installJava = ({ machine, log }: McContext): Promise<{ javaPath: string }> =>
  inTurn('liberica', async () => {
    // Assigned only after the download has succeeded; a failed download leaves through the finally
    // block and never reaches the lookup below.
    let end: keyof typeof WHY_MISSING;
    const file = await pinnedLiberica(machine);
    // Under a known name, another program could exchange it before it runs with an administrator's rights.
    const folder = await mkdtemp(join(machine.folders.temp, 'kvr-java-'));
    try {
      const installer = join(folder, file.name);
      await downloadPinned(machine, file, installer, {
        what: 'Liberica JDK',
        mismatch: MINECRAFT_FAILURES.javaInstallerAltered,
      });
      // The recursive option also accepts a folder left by an earlier installation.
      if (file.name.endsWith('.tar.gz')) await mkdir(unpackedDir(machine), { recursive: true });
      // A failure becomes an outcome instead of an error, so that detection still runs.
      end = await runInstaller(machine, installer).catch((error) => {
        log('warn', 'Minecraft: the Java installer failed', { error: errorText(error) });
        return 'failed' as const;
      });
    } finally {
      // A folder that can't be removed must not replace the result or an error that is on its way
      // out.
      await removeFolder(folder).catch(() => {});
    }
    // An installer that only asks for a restart ends with a failure, too.
    const { path } = await detectJava(machine);
    // Detection outranks the outcome: even after a declined or failed installer, a Java that
    // suffices is returned.
    if (path) return { javaPath: path };
    const [code, message] = WHY_MISSING[end];
    throw new CodedError(code, message);
  });
