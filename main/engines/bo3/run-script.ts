import type { RunOptions } from '#node/run.ts';
import { errorText } from '#shared/result.ts';
import type { Machine } from '../../mods/machine.ts';

/** Runs one of the shipped scripts. An error has the script's own message, if there is one. */
export async function runScript(
  { run }: Pick<Machine, 'run'>,
  args: readonly string[],
  options: RunOptions,
): Promise<void> {
  try {
    await run('powershell.exe', args, options);
  } catch (error) {
    // The first line repeats the whole command.
    const said = /^Command failed: [^\n]*\n(.*\S)/s.exec(errorText(error))?.[1];
    throw said ? new Error(said, { cause: error }) : error;
  }
}
