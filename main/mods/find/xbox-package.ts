import { existsSync, readFileSync } from 'node:fs';
import { join, resolve, win32 } from 'node:path';
import { isBelow } from '#node/paths.ts';

const GAMING_ROOT_MAGIC = 'RGBX';
const GAMING_ROOT_HEADER_BYTES = 8;

/** The games folder that a drive's marker names, relative to the drive's root; null for an invalid marker. */
export function parseGamingRootBuffer(marker: Buffer): string | null {
  const valid =
    marker.length >= GAMING_ROOT_HEADER_BYTES + 2 &&
    marker.length % 2 === 0 &&
    marker.toString('latin1', 0, GAMING_ROOT_MAGIC.length) === GAMING_ROOT_MAGIC;
  if (!valid) return null;
  const [folder = ''] = marker.toString('utf16le', GAMING_ROOT_HEADER_BYTES).split('\0');
  const trimmed = folder.trim();
  const leaves =
    win32.isAbsolute(trimmed) || /^[a-z]:/i.test(trimmed) || trimmed.split(/[\\/]/).includes('..');
  return trimmed && !leaves ? trimmed : null;
}

const decodeEntities = (text: string): string =>
  text.replaceAll('&quot;', '"').replaceAll('&apos;', "'").replaceAll('&amp;', '&');

/** The program that the game's package registers; null when it isn't there, or not inside the package. */
export function resolveXboxRegisteredExecutable(installPath: string): string | null {
  let config: string;
  try {
    config = readFileSync(join(installPath, 'MicrosoftGame.config'), 'utf8');
  } catch {
    return null;
  }
  const name = /<Executable(?=[\s/>])[^>]*?\sName="([^"]*)"/i.exec(config)?.[1];
  if (!name) return null;
  const path = resolve(installPath, ...decodeEntities(name).split(/[\\/]/));
  return isBelow(installPath, path) && existsSync(path) ? path : null;
}
