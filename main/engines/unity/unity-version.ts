import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import { readPeProductVersion } from './pe-version.ts';

type Known = { mtimeMs: number; size: number; version: string | null };
const versions = new Map<string, Known>();

/** "2022.3.21f1 (bf09ca542b87)" names the build, too. */
export const normalizeUnityVersion = (text: string): string => {
  const trimmed = text.trim();
  return trimmed.split(/\s/)[0] || trimmed;
};

/** The Unity version of the installed game, read again only when its player was replaced. */
export async function readUnityPlayerVersion(installPath: string): Promise<string | null> {
  const path = join(installPath, 'UnityPlayer.dll');
  const status = await stat(path).catch(() => null);
  if (!status?.isFile()) return null;
  const { mtimeMs, size } = status;
  const known = versions.get(path);
  if (known && known.mtimeMs === mtimeMs && known.size === size) return known.version;
  const version = await readPeProductVersion(path);
  versions.set(path, { mtimeMs, size, version });
  return version;
}
