import { randomUUID } from 'node:crypto';
import { readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { RunTool } from '#node/run.ts';

/**
 * A text value of the Windows registry; null when the key doesn't have it. Fails when the key is missing. It is read
 * from an export, which is UTF-16: `reg query` prints in the PC's old code page, with "?" for letters outside it.
 */
export async function queryRegistryValue(
  run: RunTool,
  key: string,
  valueName: string,
): Promise<string | null> {
  const file = join(tmpdir(), `kvr-registry-${randomUUID()}.reg`);
  try {
    await run('reg', ['export', key, file], { timeoutMs: 5000 });
    // A heading, the key's own values, then those of its subkeys.
    const [, values = ''] = (await readFile(file, 'utf16le')).split(/^\[/m);
    const escaped = new RegExp(`^"${valueName}"="(.+)"$`, 'im').exec(values)?.[1];
    return escaped?.replace(/\\(.)/g, '$1') ?? null;
  } finally {
    await rm(file, { force: true }).catch(() => {});
  }
}
