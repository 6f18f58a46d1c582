import { GAME_FAILURES } from '#shared/failures/games.ts';
import { isProcessRunningUnder } from '../diagnose/process-scan.ts';
import type { WindowsView } from '../diagnose/windows.ts';
import { Refusal } from './game-operation.ts';

/** Throws while the game runs. Continues when that can't be found out. */
export async function guardGameNotRunning(
  { listRunningProcesses }: Pick<WindowsView, 'listRunningProcesses'>,
  installPath: string,
): Promise<void> {
  const processes = await listRunningProcesses({ fresh: true });
  if (!isProcessRunningUnder(installPath, processes)) return;
  throw new Refusal('GAME_RUNNING', GAME_FAILURES.isRunning);
}
