import { realpath } from 'node:fs';
import { promisify } from 'node:util';
import { isBelow } from '#node/paths.ts';
import { runPowerShell } from '#node/run.ts';
import { cachedFor } from '#shared/async.ts';
import type { Machine } from '../machine.ts';
import { thisMachine } from '../machine.ts';
import processListScript from './running-processes.ps1?raw';

const PROCESS_SCAN_TTL_MS = 10_000;
/** Beside a game PowerShell needs its time. Without an answer the game would count as closed. */
const SCAN_LIMIT_MS = 15_000;
const STORE_PACKAGES = '\\windowsapps\\';

export type RunningProcess = {
  /** In lower case, like `realPath`. Of a program that runs as administrator Windows tells only the name. */
  path: string;
  /** Epoch milliseconds; 0 when unknown. */
  started: number;
  /** Where a store game really lies: it runs from a package folder that leads there. */
  realPath?: string;
};

/** Without ".exe"; undefined for what could say more than a name in a script. */
const programName = (executable: string): string | undefined =>
  /^([a-z0-9][\w.-]*)\.exe$/i.exec(executable)?.[1];

const resolveLink = promisify(realpath.native);

async function parseProcess(line: string): Promise<RunningProcess | null> {
  const cut = line.lastIndexOf('|');
  if (cut < 1) return null;
  const path = line.slice(0, cut).toLowerCase();
  const started = Number(line.slice(cut + 1)) || 0;
  if (!path.includes(STORE_PACKAGES)) return { path, started };
  const realPath = await resolveLink(path).then(
    (real) => real.toLowerCase(),
    () => path,
  );
  return realPath === path ? { path, started } : { path, started, realPath };
}

export interface ProcessScanOptions {
  /** A list taken after this request. */
  fresh?: boolean;
}

/** Lists the running programs. Windows takes a noticeable time for that, so the list is cached. */
export function createProcessScan(machine: Machine) {
  let cached: { processes: RunningProcess[]; storedAt: number; scan: number } | null = null;
  let inFlight: Promise<RunningProcess[] | null> | null = null;
  let scans = 0;

  async function scanProcesses(): Promise<RunningProcess[] | null> {
    try {
      const output = await runPowerShell(processListScript, { timeoutMs: SCAN_LIMIT_MS }, machine.run);
      const processes = await Promise.all(output.split('\n').map((line) => parseProcess(line.trim())));
      return processes.filter((found) => found !== null);
    } catch {
      return null;
    }
  }

  /** How a program was started. Asked once for each start; empty when Windows doesn't tell. */
  const commandLineOf: (process: RunningProcess) => Promise<string> = cachedFor(
    Number.POSITIVE_INFINITY,
    async ({ path }) => {
      const name = programName(path.split(/[\\/]/).at(-1) ?? '');
      if (!name) return '';
      const script = `(Get-CimInstance Win32_Process -Filter "Name = '${name}.exe'").CommandLine`;
      const options = { timeoutMs: SCAN_LIMIT_MS };
      return (await runPowerShell(script, options, machine.run).catch(() => '')).trim();
    },
    { keyOf: ({ path, started }) => `${path}|${started}` },
  );

  return {
    commandLineOf,

    /** Null when the list can't be read. */
    async listRunningProcesses({ fresh = false }: ProcessScanOptions = {}): Promise<RunningProcess[] | null> {
      if (machine.platform !== 'win32') return null;
      if (!fresh) {
        if (cached && machine.clock.now() - cached.storedAt < PROCESS_SCAN_TTL_MS) return cached.processes;
        if (inFlight) return inFlight;
      }
      const scan = ++scans;
      const mine = scanProcesses();
      inFlight = mine;
      const processes = await mine;
      if (inFlight === mine) inFlight = null;
      // A slow scan doesn't replace the list of one that began after it.
      if (processes && scan > (cached?.scan ?? 0)) {
        cached = { processes, storedAt: machine.clock.now(), scan };
      }
      return processes;
    },

    invalidateProcessScanCache(): void {
      cached = null;
    },

    /** Checks one program, for when the whole list can't be read. */
    async isWindowsProcessRunningByName(executableName: string): Promise<boolean | null> {
      const name = programName(executableName);
      if (!name || machine.platform !== 'win32') return null;
      const script = `if (Get-Process -Name '${name}' -ErrorAction SilentlyContinue) { '1' } else { '0' }`;
      const options = { timeoutMs: SCAN_LIMIT_MS };
      const answer = await runPowerShell(script, options, machine.run).catch(() => '');
      return answer.trim() === '1' ? true : answer.trim() === '0' ? false : null;
    },
  };
}
export type ProcessScan = ReturnType<typeof createProcessScan>;

const runsUnder = (folder: string) => {
  const root = folder.toLowerCase();
  return ({ path, realPath = path }: RunningProcess) => isBelow(root, path) || isBelow(root, realPath);
};

/** Null when there is no list to look at. */
export const isProcessRunningUnder = (
  folder: string,
  processes: readonly RunningProcess[] | null,
): boolean | null => (processes ? processes.some(runsUnder(folder)) : null);

/** When the first program of the folder was started. */
export function gameStartUnder(folder: string, processes: readonly RunningProcess[] | null): number | null {
  const starts = (processes ?? []).filter(runsUnder(folder)).map(({ started }) => started);
  const known = starts.filter((started) => started > 0);
  return known.length ? Math.min(...known) : null;
}

export const {
  listRunningProcesses,
  invalidateProcessScanCache,
  isWindowsProcessRunningByName,
  commandLineOf,
} = createProcessScan(thisMachine);
