import type { RunTool } from '#node/run.ts';
import { powerShellText, runPowerShell } from '#node/run.ts';
import launchScript from './launch-elevated.ps1?raw';

const ERROR_CANCELLED = 1223;

interface Program {
  /** As an expression of PowerShell. */
  program: string;
  commandLine: string;
  window: 'Hidden' | 'Normal';
  timeoutMs: number;
}

function isDeclined(error: unknown): boolean {
  if (typeof error !== 'object' || error === null) return /cancel/i.test(String(error));
  const { status, code, message } = error as { status?: unknown; code?: unknown; message?: unknown };
  const exitCode = typeof status === 'number' ? status : code;
  return exitCode === ERROR_CANCELLED || /cancel/i.test(String(message ?? ''));
}

/**
 * Runs a program to its end with an administrator's rights, for which Windows asks the streamer. Resolves to whether
 * they agreed, and rejects when the program fails.
 */
export async function runElevated(
  { program, commandLine, window, timeoutMs }: Program,
  run?: RunTool,
): Promise<boolean> {
  const values = `$program = ${program}\n$arguments = ${powerShellText(commandLine)}\n$window = '${window}'\n`;
  try {
    await runPowerShell(values + launchScript, { timeoutMs }, run);
    return true;
  } catch (error) {
    if (isDeclined(error)) return false;
    throw error;
  }
}
