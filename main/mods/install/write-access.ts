import { rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { powerShellText, runPowerShell } from '#node/run.ts';
import { errorText } from '#shared/result.ts';
import { log } from '../engine-host.ts';
import { InstallPathNotWritableError } from '../find/install-errors.ts';
import type { Machine } from '../machine.ts';
import { thisMachine } from '../machine.ts';
import grantScript from './grant-folder-write.ps1?raw';
import { runElevated } from './run-elevated.ts';
import { isDiskFull } from './write-failure.ts';

const SID_TIMEOUT_MS = 15_000;
/** The streamer has to find and answer the prompt. */
const GRANT_TIMEOUT_MS = 180_000;

type Access = 'granted' | 'cancelled';
type Tools = Pick<Machine, 'run'>;

function probeDirectoryWritable(dir: string): boolean {
  const probe = join(dir, `.kvr-write-probe-${process.pid}-${Date.now()}`);
  try {
    writeFileSync(probe, 'ok');
    return true;
  } catch (error) {
    // More rights don't help against a full disk; the first file that doesn't fit will report it.
    return isDiskFull(error);
  } finally {
    try {
      rmSync(probe, { force: true });
    } catch {
      // An antivirus may still be reading it.
    }
  }
}

async function currentUserSid({ run }: Tools = thisMachine): Promise<string> {
  const script = '[System.Security.Principal.WindowsIdentity]::GetCurrent().User.Value';
  const sid = (await runPowerShell(script, { timeoutMs: SID_TIMEOUT_MS }, run)).trim();
  if (/^S-\d/.test(sid)) return sid;
  throw new Error('Could not resolve the current Windows user SID.');
}

/**
 * The whole script travels on the command line: as a file it could be changed by any program of the user before it runs
 * with an administrator's rights. The system cuts such a line after some 2000 characters.
 */
export function elevatedArguments(target: string, sid: string): string {
  const script = `$target = ${powerShellText(target)}\n$sid = ${powerShellText(sid)}\n${grantScript}`;
  return `-NoProfile -EncodedCommand ${Buffer.from(script, 'utf16le').toString('base64')}`;
}

/** Asks an administrator to let this user write into the folder. */
export async function requestWriteAccessElevated(
  installPath: string,
  tools: Tools = thisMachine,
): Promise<Access> {
  const target = resolve(installPath);
  try {
    const sid = await currentUserSid(tools);
    const grant = {
      program: '"$PSHOME\\powershell.exe"',
      commandLine: elevatedArguments(target, sid),
      window: 'Hidden',
      timeoutMs: GRANT_TIMEOUT_MS,
    } as const;
    if (!(await runElevated(grant, tools.run))) return 'cancelled';
  } catch (error) {
    // The folder is checked again, whatever the exit code says.
    log('warn', 'Elevated folder write grant finished with an error; re-probing', {
      installPath,
      error: errorText(error),
    });
  }
  return 'granted';
}

interface WriteAccess {
  probeWritable?: (dir: string) => boolean;
  requestWriteAccess?: (installPath: string) => Promise<Access>;
  platform?: NodeJS.Platform;
}

/** Before the first write into a game's folder: those under Program Files belong to the administrator. */
export async function ensureUserWritableInstallPath(
  installPath: string,
  {
    probeWritable = probeDirectoryWritable,
    requestWriteAccess = requestWriteAccessElevated,
    platform = thisMachine.platform,
  }: WriteAccess = {},
): Promise<void> {
  if (probeWritable(installPath)) return;
  if (platform !== 'win32') throw new InstallPathNotWritableError('failed');
  log('info', 'Install folder is not user-writable; requesting administrator permission', { installPath });
  const answer = await requestWriteAccess(installPath);
  if (answer === 'cancelled') throw new InstallPathNotWritableError('cancelled');
  if (!probeWritable(installPath)) throw new InstallPathNotWritableError('failed');
}
