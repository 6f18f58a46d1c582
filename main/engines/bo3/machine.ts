/*
 * Gathers the system calls that this engine uses into one object, so that its functions take the
 * computer as a parameter and can be given another one.
 */
import type { ProcessScan } from '../../mods/diagnose/process-scan.ts';
import {
  commandLineOf,
  isWindowsProcessRunningByName,
  listRunningProcesses,
} from '../../mods/diagnose/process-scan.ts';
import { findSteamGameInstallPath, findSteamInstallDir } from '../../mods/find/steam.ts';
import type { Machine } from '../../mods/machine.ts';
import { thisMachine } from '../../mods/machine.ts';

/** What the game's installer and launcher need of the computer. */
export interface BlackOps3Machine
  extends Pick<Machine, 'platform' | 'run' | 'clock'>,
    Pick<ProcessScan, 'listRunningProcesses' | 'isWindowsProcessRunningByName' | 'commandLineOf'> {
  findSteamGameInstallPath(steamAppId: string): Promise<string | null>;
  findSteamInstallDir(): Promise<string | null>;
}

/**
 * The spread comes first, so the functions listed after it win over members of the same name.
 */
export const thisBlackOps3Machine: BlackOps3Machine = {
  ...thisMachine,
  listRunningProcesses,
  isWindowsProcessRunningByName,
  commandLineOf,
  findSteamGameInstallPath,
  findSteamInstallDir,
};
