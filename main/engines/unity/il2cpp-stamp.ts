import { readdir, readFile } from 'node:fs/promises';
import { pathExists } from '#node/paths.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { normalizeUnityVersion, readUnityPlayerVersion } from './unity-version.ts';

/** The Unity version that the loader's interop files were generated for, and the archive that was used. */
export type Il2cppStamp = { unity: string; libs: string };

export const STAMP_FILE = 'BepInEx/kvr-il2cpp.stamp';
const CONFIG_FILE = 'BepInEx/config/BepInEx.cfg';
const UNITY_LIBS = 'BepInEx/unity-libs';
const UNKNOWN = 'unknown';

export function parseIl2cppStamp(text: string): Il2cppStamp | null {
  const unity = /(?:^|\n)unity=([^\r\n]*)/.exec(text)?.[1]?.trim();
  const libs = /(?:^|\n)libs=([^\r\n]*)/.exec(text)?.[1]?.trim();
  return unity && libs ? { unity: normalizeUnityVersion(unity), libs } : null;
}

export const formatIl2cppStamp = ({ unity, libs }: Il2cppStamp): string => `unity=${unity}\nlibs=${libs}\n`;

const readText = (installPath: string, rel: string): Promise<string> =>
  readFile(placeOf(installPath, rel), 'utf8').catch(() => '');

export const readIl2cppStamp = async (installPath: string): Promise<Il2cppStamp | null> =>
  parseIl2cppStamp(await readText(installPath, STAMP_FILE));

/** The archive that is pinned in the loader's settings, whatever the game's version. */
export function parseUnityBaseLibrariesSource(config: string): string | null {
  const value = /^[^\S\r\n]*UnityBaseLibrariesSource[^\S\r\n]*=([^\r\n]*)/m.exec(config)?.[1]?.trim();
  if (!value || value.includes('{VERSION}')) return null;
  const name = value.split(/[\\/]/).at(-1) ?? '';
  return /\.zip$/i.test(name) ? name : null;
}

const readPinnedUnityLibsZip = async (installPath: string): Promise<string | null> =>
  parseUnityBaseLibrariesSource(await readText(installPath, CONFIG_FILE));

const listUnityLibs = (installPath: string): Promise<string[]> =>
  readdir(placeOf(installPath, UNITY_LIBS)).catch(() => []);

async function findCachedUnityLibsZip(installPath: string, unity: string): Promise<string | null> {
  const wanted = `${unity.replace(/f\d+$/i, '')}.zip`.toLowerCase();
  return (await listUnityLibs(installPath)).find((name) => name.toLowerCase() === wanted) ?? null;
}

const isIl2cppInstall = async (installPath: string): Promise<boolean> =>
  (await pathExists(placeOf(installPath, STAMP_FILE))) ||
  (await listUnityLibs(installPath)).some((name) => /\.zip$/i.test(name));

/**
 * The stamp for the game as it is now. An IL2CPP install always gets one, with "unknown" where necessary: without a
 * stamp it would count as stale after every rebuild.
 */
export async function currentIl2cppStamp(
  installPath: string,
  old: Il2cppStamp | null,
): Promise<Il2cppStamp | null> {
  const version = await readUnityPlayerVersion(installPath);
  const unity = version ? normalizeUnityVersion(version) : UNKNOWN;
  if (old && (!version || old.unity === unity)) return old;
  const libs =
    (await readPinnedUnityLibsZip(installPath)) ??
    (await findCachedUnityLibsZip(installPath, unity)) ??
    old?.libs;
  if (version && libs) return { unity, libs };
  return (await isIl2cppInstall(installPath)) ? { unity, libs: libs ?? UNKNOWN } : null;
}

/** Whether the generated files are stale. */
export const stampsDiffer = (previous: Il2cppStamp | null, next: Il2cppStamp | null): boolean =>
  next !== null && (previous?.unity !== next.unity || previous.libs !== next.libs);

/**
 * Whether the interop files are stale, because the game's Unity version has changed. Only called while the mod is
 * installed.
 */
export async function il2cppInteropStale(installPath: string): Promise<boolean> {
  if (!(await isIl2cppInstall(installPath))) return false;
  const stamp = await readIl2cppStamp(installPath);
  if (!stamp) return true;
  const version = await readUnityPlayerVersion(installPath);
  return version !== null && normalizeUnityVersion(version) !== stamp.unity;
}

/** The folders of the files that the loader generates. */
export const GENERATED_FOLDERS = ['BepInEx/interop', 'BepInEx/cache'];

/** The archives stay: the loader unpacks them again. */
export const listUnpackedUnityLibs = async (installPath: string): Promise<string[]> =>
  (await listUnityLibs(installPath))
    .filter((name) => /\.dll$/i.test(name))
    .map((name) => `${UNITY_LIBS}/${name}`);
