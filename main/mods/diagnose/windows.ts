import type { Machine } from '../machine.ts';
import { thisMachine } from '../machine.ts';
import { findBlockedFiles } from './blocked-files.ts';
import { probeInjectionAsync } from './injection-probe.ts';
import type { ProcessScan } from './process-scan.ts';
import { createProcessScan, invalidateProcessScanCache, listRunningProcesses } from './process-scan.ts';
import { createSmartAppControl } from './smart-app-control.ts';

/** A little before the game's start, because its first files are checked before Windows notes the start. */
const BLOCKED_SKEW_MS = 5000;

type Scan = Pick<ProcessScan, 'listRunningProcesses' | 'invalidateProcessScanCache'>;

/** What Windows can tell when a mod doesn't respond. */
export const lookAtWindows = (machine: Machine, scan: Scan = createProcessScan(machine)) => ({
  ...scan,
  getSmartAppControlState: createSmartAppControl(machine),
  blockedSinceStart: (installPath: string, gameStart: number) =>
    findBlockedFiles(machine, installPath, gameStart - BLOCKED_SKEW_MS),
  probeInjection: (
    engine: string | null,
    installPath: string,
    gameStart: number | null,
    ownedRelFiles: readonly string[],
  ) => probeInjectionAsync(engine, installPath, gameStart, ownedRelFiles, machine.platform),
});
export type WindowsView = ReturnType<typeof lookAtWindows>;

export const thisWindows: WindowsView = lookAtWindows(thisMachine, {
  listRunningProcesses,
  invalidateProcessScanCache,
});
