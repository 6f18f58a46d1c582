import { mkdir, mkdtemp } from 'node:fs/promises';
import { join } from 'node:path';
import { powerShellText } from '#node/run.ts';
import { keyedQueue } from '#shared/async.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { McJava } from '#shared/minecraft/server.ts';
import { CodedError } from '#shared/result.ts';
import { namesIn, removeFolder } from '../files/disk.ts';
import type { McMachine } from '../machine.ts';
import { systemJavas } from './find-java.ts';
import { downloadPinned, pinnedLiberica } from './pinned-files.ts';

/** What the one Paper build of the older setup needs. */
const JAVA_MINIMUM = 21;
const INSTALLER_TIMEOUT_MS = 300_000;

const inTurn = keyedQueue();
const unpackedDir = ({ folders }: McMachine): string => join(folders.userData, 'liberica-jdk-21');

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
    return [...installed, join(unpackedDir(machine), 'bin', 'java')];
  }
  const roots = [env.ProgramFiles, env['ProgramFiles(x86)']].filter((root) => root !== undefined);
  const found = roots.map((root) => programsIn(join(root, 'BellSoft'), /^libericajdk-21/i, 'bin/java.exe'));
  return (await Promise.all(found)).flat();
}

/** The version, when the program runs and is new enough. */
async function tryJavaAt(machine: McMachine, program: string): Promise<string | null> {
  const output = await machine.execPromise(program, ['-version']).catch(() => null);
  const version = /version "(\d[\d._-]*)"/.exec(output?.stderr ?? '')?.[1];
  return version && Number.parseInt(version, 10) >= JAVA_MINIMUM ? version : null;
}

export async function detectJava(machine: McMachine): Promise<McJava> {
  for (const path of [...systemJavas(machine), ...(await libericaCandidates(machine))]) {
    const version = await tryJavaAt(machine, path);
    if (version) return { installed: true, path, version };
  }
  return { installed: false, path: null, version: null };
}

/** Windows and macOS ask for an administrator's consent; elsewhere the archive is unpacked for this user. */
export function installCommand(machine: McMachine, installer: string): [program: string, args: string[]] {
  if (machine.platform === 'win32') {
    const msiArguments = powerShellText(`/i "${installer}" /passive /norestart`);
    const script = `Start-Process -FilePath 'msiexec' -ArgumentList ${msiArguments} -Verb RunAs -Wait`;
    return [
      'powershell.exe',
      ['-NoProfile', '-EncodedCommand', Buffer.from(script, 'utf16le').toString('base64')],
    ];
  }
  if (machine.platform === 'darwin') {
    const path = `quoted form of "${installer.replace(/[\\"]/g, '\\$&')}"`;
    const script = `do shell script "installer -pkg " & ${path} & " -target /" with administrator privileges`;
    return ['osascript', ['-e', script]];
  }
  return ['tar', ['-xzf', installer, '-C', unpackedDir(machine), '--strip-components=1']];
}

/** Installs Liberica JDK 21, and returns the path of its Java program. */
export const installJava = (machine: McMachine): Promise<{ javaPath: string }> =>
  inTurn('liberica', async () => {
    const file = await pinnedLiberica(machine);
    // Under a known name, another program could exchange it before it runs with an administrator's rights.
    const folder = await mkdtemp(join(machine.folders.temp, 'kvr-java-'));
    try {
      const installer = join(folder, file.name);
      await downloadPinned(machine, file, installer, {
        what: 'Liberica JDK',
        mismatch: MINECRAFT_FAILURES.javaInstallerAltered,
      });
      if (file.name.endsWith('.tar.gz')) await mkdir(unpackedDir(machine), { recursive: true });
      await machine.execPromise(...installCommand(machine, installer), INSTALLER_TIMEOUT_MS);
    } finally {
      await removeFolder(folder).catch(() => {});
    }
    const { path } = await detectJava(machine);
    if (path) return { javaPath: path };
    throw new CodedError('INSTALL_VERIFY_FAILED', MINECRAFT_FAILURES.javaNotDetected);
  });
