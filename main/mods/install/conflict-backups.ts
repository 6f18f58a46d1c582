import { existsSync, mkdirSync, renameSync } from 'node:fs';
import { readdir } from 'node:fs/promises';
import { dirname, join, resolve } from 'node:path';
import { isBelow } from '#node/paths.ts';
import type { ModConflict } from '#shared/games/game-setup.ts';
import { gameIdsOnPath, getFootprint } from '../ledger/ledgers.ts';

/** In the game's folder. The application moves and copies files into it, and never deletes the streamer's from it. */
export const CONFLICT_BACKUP_DIR = '.kvr-conflict-backups';

/** The folder of one run, relative to the game's: named by the time, and not there yet. */
export function newBackupFolder(installPath: string, now: number): string {
  const name = new Date(now).toISOString().replace(/[:.]/g, '-');
  for (let number = 1; ; number++) {
    const folder = `${CONFLICT_BACKUP_DIR}/${number === 1 ? name : `${name}-${number}`}`;
    if (!existsSync(join(installPath, folder))) return folder;
  }
}

/** The entries of a folder, skipping levels that hold nothing but one folder. */
async function contentOf(installPath: string, folder: string): Promise<string[]> {
  const entries = await readdir(join(installPath, folder), { withFileTypes: true }).catch(() => []);
  const [first, ...others] = entries;
  const below = entries.map(({ name }) => `${folder}/${name}`);
  return first?.isDirectory() && !others.length ? contentOf(installPath, below[0] as string) : below;
}

/** Files that were moved out of the mods' way. Copies that a mod restores when it is removed aren't included. */
export async function listSetAside(installPath: string): Promise<string[]> {
  const owners = gameIdsOnPath(installPath);
  const awaited = owners.flatMap((id) => getFootprint(installPath, id)?.files ?? []);
  const isAwaited = (run: string) => awaited.some(({ backup }) => backup?.startsWith(`${run}/`));
  const names = await readdir(join(installPath, CONFLICT_BACKUP_DIR)).catch(() => []);
  const runs = names.map((name) => `${CONFLICT_BACKUP_DIR}/${name}`).filter((run) => !isAwaited(run));
  return (await Promise.all(runs.map((run) => contentOf(installPath, run)))).flat();
}

function move(from: string, to: string): void {
  mkdirSync(dirname(to), { recursive: true });
  renameSync(from, to);
}

/** Moves one conflict's files into the backup folder: all of them, or none. */
export function quarantineConflict(
  installPath: string,
  backupRelativePath: string,
  { paths }: Pick<ModConflict, 'paths'>,
): { quarantined: string[]; failed: string[] } {
  const game = resolve(installPath);
  const backup = resolve(game, backupRelativePath);
  if (!isBelow(game, backup)) throw new Error('Conflict backup path escaped the game directory');

  const moved: string[] = [];
  try {
    for (const path of paths) {
      const [from, to] = [resolve(game, path), resolve(backup, path)];
      if (!isBelow(game, from) || !isBelow(backup, to)) throw new Error(`Unsafe conflict path: ${path}`);
      if (!existsSync(from)) continue;
      move(from, to);
      moved.push(path);
    }
    return { quarantined: moved, failed: [] };
  } catch {
    const failed = new Set(paths.filter((path) => !moved.includes(path)));
    for (const path of moved.reverse()) {
      try {
        move(resolve(backup, path), resolve(game, path));
      } catch {
        failed.add(path);
      }
    }
    return { quarantined: [], failed: [...failed] };
  }
}
