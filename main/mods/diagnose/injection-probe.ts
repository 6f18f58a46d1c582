/*
 * Works out from files on disk whether a mod loader got into the running game. The spec for the
 * engine names the loader, its log and its switch, which are looked up side by side; then the
 * loader and the mod's own libraries are searched for a download mark. The verdict rests first on
 * the log, and on the loader's presence and switch only when the log shows no run.
 */
import { readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { InjectionProbe, InjectionVerdict } from '#shared/games/mod-diagnostics.ts';
import { hasMarkOfTheWebAsync } from './download-mark.ts';
import { specFor } from './injection-specs.ts';

/** Between the first write to the log and the start that Windows notes. */
const LOG_SKEW_MS = 5000;
const MAX_MOTW_DLLS = 10;

async function readSwitch(configPath: string | null): Promise<boolean | null> {
  const text = configPath ? await readFile(configPath, 'utf8').catch(() => '') : '';
  // Only blanks may stand before the key, so ";enabled=false" is passed over, while "Enabled =
  // TRUE" gives true.
  const value = /^[ \t]*enabled[ \t]*=[ \t]*(true|false)/im.exec(text)?.[1];
  return value ? value.toLowerCase() === 'true' : null;
}

async function ranThisSession(logPath: string, gameStart: number | null): Promise<boolean | null> {
  try {
    const { mtimeMs } = await stat(logPath);
    // With a start at 100000, a log written at 95000 counts and one at 94999 is from an earlier
    // run.
    return gameStart && gameStart > 0 ? mtimeMs >= gameStart - LOG_SKEW_MS : null;
  } catch (error) {
    // A log that doesn't exist proves that nothing ran, even when the start is unknown; other
    // errors prove nothing.
    return (error as NodeJS.ErrnoException).code === 'ENOENT' ? false : null;
  }
}

async function findMarks(files: readonly string[], platform: NodeJS.Platform): Promise<boolean | null> {
  const marks = await Promise.all(
    files.map(async (file) => ((await pathExists(file)) ? hasMarkOfTheWebAsync(file, platform) : null)),
  );
  if (marks.includes(true)) return true;
  return marks.includes(false) ? false : null;
}

function verdictOf({ ranThisSession: ran, ...loader }: Omit<InjectionProbe, 'verdict'>): InjectionVerdict {
  if (ran === null) return 'unknown';
  if (ran) return 'crashed';
  // A switch that couldn't be read (null) counts as on.
  return !loader.loaderPresent || loader.loaderEnabled === false ? 'loader-disabled' : 'blocked';
}

/** Whether the mod's loader ran in the present run of the game; null when the game's mod needs none. */
export async function probeInjectionAsync(
  engine: string | null,
  installPath: string | null,
  gameStart: number | null,
  ownedRelFiles: readonly string[],
  platform: NodeJS.Platform = process.platform,
): Promise<InjectionProbe | null> {
  const spec = engine && installPath ? specFor(engine, installPath, ownedRelFiles) : null;
  if (!spec || !installPath) return null;
  const [present, loaderEnabled, ran] = await Promise.all([
    Promise.all(spec.loaderCandidates.map(pathExists)),
    readSwitch(spec.enabledConfigPath),
    ranThisSession(spec.logPath, gameStart),
  ]);
  // When no candidate exists, indexOf gives -1 and the first one is taken.
  const loaderPath = spec.loaderCandidates[Math.max(0, present.indexOf(true))] ?? '';
  const libraries = ownedRelFiles.filter((rel) => /\.dll$/i.test(rel)).slice(0, MAX_MOTW_DLLS);
  const found = {
    loaderPresent: present.includes(true),
    loaderEnabled,
    ranThisSession: ran,
    markOfTheWeb: await findMarks(
      [
        loaderPath,
        ...spec.extraMotwCandidates,
        ...libraries.map((rel) => join(installPath, ...rel.split(/[\\/]/))),
      ],
      platform,
    ),
  };
  return { ...found, verdict: verdictOf(found) };
}
