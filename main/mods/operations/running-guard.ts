import { isProcessRunningUnder } from '../diagnose/process-scan.ts';
import type { WindowsView } from '../diagnose/windows.ts';
import { Refusal } from './game-operation.ts';

/** On a busy PC the list takes its time, and without it files of a running game would be changed. */
const SCAN_LIMIT_MS = 15_000;

/** Goes on when it can't be told whether the game runs. */
export async function guardGameNotRunning(
  { listRunningProcesses }: Pick<WindowsView, 'listRunningProcesses'>,
  installPath: string,
): Promise<void> {
  const processes = await listRunningProcesses({ fresh: true, timeoutMs: SCAN_LIMIT_MS });
  if (!isProcessRunningUnder(installPath, processes)) return;
  throw new Refusal('GAME_RUNNING', 'The game is currently running. Close it fully, then try again.');
}
