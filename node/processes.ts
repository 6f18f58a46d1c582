import { execFile } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { promisify } from 'node:util';

function commandLineOf(pid: string): string {
  try {
    return readFileSync(`/proc/${pid}/cmdline`, 'utf8').replaceAll('\0', ' ');
  } catch {
    return '';
  }
}

/** A line for each process: its id, then its command line. Not for Windows. */
export async function listProcesses(): Promise<string[]> {
  if (process.platform !== 'linux') {
    return (await promisify(execFile)('ps', ['-xww', '-o', 'pid=,args='])).stdout.split('\n');
  }
  // A slim system has no `ps`.
  return readdirSync('/proc')
    .filter((name) => /^\d+$/.test(name))
    .map((pid) => `${pid} ${commandLineOf(pid)}`);
}
