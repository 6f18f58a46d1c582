import { rm } from 'node:fs/promises';
import { basename, posix, win32 } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { RemovalResult } from '#shared/games/game-setup.ts';
import type { Machine } from '../../mods/machine.ts';
import { thisMachine } from '../../mods/machine.ts';

/**
 * Resolves a folder from the catalogue that is deleted with everything in it. Null unless every variable in it is set
 * and it lies below the root of a drive: "%UNSET%\mod" could be anybody's folder.
 */
export function resolveEnvPath(
  template: string,
  { env, platform }: Pick<Machine, 'env' | 'platform'> = thisMachine,
): string | null {
  let isWhole = true;
  const path = template.replace(/%([^%]+)%/g, (_, name: string) => {
    if (!env[name]) isWhole = false;
    return env[name] ?? '';
  });
  const isWindows = platform === 'win32';
  const isAnchored = (isWindows ? /^[a-z]:[\\/]/i : /^\//).test(path);
  if (!isWhole || !isAnchored || path.split(/[\\/]/).includes('..')) return null;
  const { parse, resolve } = isWindows ? win32 : posix;
  const whole = resolve(path);
  return whole === parse(whole).root ? null : whole;
}

/** Removes the mod's folders outside of the game's. */
export async function removeIpcFolders(
  templates: readonly string[],
  signal: AbortSignal,
): Promise<RemovalResult> {
  const result: RemovalResult = { removed: [], failed: [] };
  for (const template of templates) {
    const path = resolveEnvPath(template);
    if (!path || !(await pathExists(path))) continue;
    signal.throwIfAborted();
    const isGone = await rm(path, { recursive: true }).then(
      () => true,
      () => false,
    );
    result[isGone ? 'removed' : 'failed'].push(`${basename(path)}/`);
  }
  return result;
}
