import type { RunTool } from '#node/run.ts';
import { runPowerShell } from '#node/run.ts';

const LIMIT = { timeoutMs: 5000 };

/** A text value of the Windows registry; null when the tool doesn't print it. Fails when the key is missing. */
export async function queryRegistryValue(
  run: RunTool,
  key: string,
  valueName: string,
): Promise<string | null> {
  const output = await run('reg', ['query', key, '/v', valueName], LIMIT);
  const value = new RegExp(`^\\s*${valueName}\\s+REG_SZ\\s+(.+)$`, 'm').exec(output)?.[1]?.trim() ?? null;
  if (!value?.includes('\uFFFD')) return value;
  // The tool writes in the PC's old code page; a folder with accents is asked for again, in UTF-8.
  const script = `(Get-ItemProperty -LiteralPath 'Registry::${key}').'${valueName}'`;
  return (await runPowerShell(script, LIMIT, run)).trim() || null;
}
