/*
 * Works out where Rockstar games may be installed. A PowerShell script prints JSON with install
 * paths and drives, which is parsed into absolute Windows paths without duplicates; a failure
 * gives empty hints in place of an error. A separate step combines drive roots and program folders
 * into an ordered list of folders to search.
 */
import { join, win32 } from 'node:path';
import { runPowerShell } from '#node/run.ts';
import { errorText } from '#shared/result.ts';
import { log } from '../engine-host.ts';
import type { Machine } from '../machine.ts';
import hintsScript from './rockstar-hints.ps1?raw';

const SCRIPT_LIMIT_MS = 15_000;

/** What Windows knows about the launcher: its install paths, and the drives to search. */
export type RockstarHostHints = { installPaths: string[]; fixedDrives: string[] };
/**
 * Failing calls return this same object, so callers must not change its lists.
 */
const EMPTY_HINTS: RockstarHostHints = { installPaths: [], fixedDrives: [] };

/**
 * For comparison only: "C:\Games\" and "c:\games" become equal.
 */
const withoutEnd = (path: string): string => path.replace(/[\\/]+$/, '').toLowerCase();

/** Accepts a single value or a list; removes quotes and duplicates. */
function absoluteWindowsPaths(value: unknown): string[] {
  const paths: string[] = [];
  for (const entry of Array.isArray(value) ? value : [value]) {
    if (typeof entry !== 'string') continue;
    // Quotes go only as a pair around the whole value.
    const path = entry.trim().replace(/^"(.*)"$/, '$1');
    const known = paths.some((other) => withoutEnd(other) === withoutEnd(path));
    // Uses the Windows rules on every platform. Of several spellings the first is kept.
    if (win32.isAbsolute(path) && !known) paths.push(path);
  }
  return paths;
}

export function parseRockstarHostHints(stdout: string): RockstarHostHints {
  try {
    // Empty output is read as an empty object and a printed `null` is replaced by one, so both end
    // in empty lists.
    const { paths, drives } = JSON.parse(stdout.trim() || '{}') ?? {};
    return {
      installPaths: absoluteWindowsPaths(paths),
      fixedDrives: absoluteWindowsPaths(drives).filter((drive) => /^[a-z]:\\?$/i.test(drive)),
    };
  } catch {
    return EMPTY_HINTS;
  }
}

export async function readRockstarHostHints({ run }: Pick<Machine, 'run'>): Promise<RockstarHostHints> {
  try {
    return parseRockstarHostHints(await runPowerShell(hintsScript, { timeoutMs: SCRIPT_LIMIT_MS }, run));
  } catch (error) {
    log('warn', 'Rockstar registry lookup failed', { error: errorText(error) });
    return EMPTY_HINTS;
  }
}

/** The folders to search for games that Windows doesn't know. */
export function rockstarLibraryRoots(driveRoots: readonly string[], env: NodeJS.ProcessEnv): string[] {
  // Either variable can be unset, and `join` would throw on undefined.
  const programFolders = [env.ProgramFiles, env['ProgramFiles(x86)']].filter(
    (folder) => folder !== undefined,
  );
  // Runs from the most specific folder to the bare root, and the result keeps this order.
  const onDrive = (root: string) => [
    join(root, 'Program Files', 'Rockstar Games'),
    join(root, 'Program Files (x86)', 'Rockstar Games'),
    join(root, 'Rockstar Games'),
    join(root, 'Games', 'Rockstar Games'),
    join(root, 'Games'),
    root,
  ];
  const roots = [
    ...programFolders.map((folder) => join(folder, 'Rockstar Games')),
    ...driveRoots.flatMap(onDrive),
  ];
  // A repeated key keeps its first position but takes the later spelling. With ProgramFiles at
  // "C:\Program Files" and the drive "C:\", their common Rockstar folder appears once, near the
  // front.
  return [...new Map(roots.map((root) => [withoutEnd(root), root])).values()];
}
