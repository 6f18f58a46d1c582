import { readServerProperty } from './properties-file.ts';

export const DEFAULT_LEVEL = 'world';
export const BACKUPS_DIR = 'backups';
/** The pack's original map, from which worlds are created. */
export const PRISTINE_MAP_DIR = 'kvr-map-original';

const RESERVED = [
  'plugins',
  'config',
  'libraries',
  'logs',
  'cache',
  'versions',
  BACKUPS_DIR,
  PRISTINE_MAP_DIR,
];
/** Windows also knows a folder by a short name with a "~", which may be one that the server needs. */
const LEVEL_NAME_RE = /^[^~. ][^~]{0,63}$/;

/** One folder directly in the server's, and none that the server needs for something else. */
export const isPlainLevelName = (name: string): boolean =>
  !/[/\\:\0]|^[. ]*$/.test(name) && !RESERVED.includes(name.toLowerCase().replace(/[. ]+$/, ''));

/** Stricter, for names that are deleted or created. */
export const isSafeLevelName = (name: string): boolean =>
  isPlainLevelName(name) && LEVEL_NAME_RE.test(name) && !name.includes('..');

/** The world that the server loads. */
export const readLevelName = async (serverDir: string): Promise<string> =>
  (await readServerProperty(serverDir, 'level-name')) || DEFAULT_LEVEL;

export const worldFolders = (levelName: string): string[] => [
  levelName,
  `${levelName}_nether`,
  `${levelName}_the_end`,
];
