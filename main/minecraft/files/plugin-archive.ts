/*
 * Turns an opened archive into the files and settings to install, without writing anything itself.
 * The manifest decides the path: with one, the archive is checked as a pack and only its plugins
 * and map are taken, the map moved to the pristine map folder. Without one, its files go over the
 * server folder, minus protected ones. Both paths give the same type, and an overlay leaves the
 * pack fields out.
 */
import { readdir } from 'node:fs/promises';
import { join, posix, relative, sep } from 'node:path';
import { text } from 'node:stream/consumers';
import type { ArchiveFile } from '#node/archive.ts';
import type { MinecraftPack } from '#shared/engine-config/minecraft-pack.ts';
import {
  checkMinecraftPack,
  MINECRAFT_PACK_FILE,
  MINECRAFT_PACK_MAP_DIR,
  MINECRAFT_PACK_PLUGINS_DIR,
} from '#shared/engine-config/minecraft-pack.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { NewFile } from '../../mods/install/folder-changes.ts';
import type { McServerPack, StoredServerConfig } from '../store.ts';
import { DEFAULT_LEVEL, PRISTINE_MAP_DIR } from './levels.ts';
import { applyPackProperties, packPropertyValues } from './properties.ts';
import { EULA_FILE, PROPERTIES_FILE } from './properties-file.ts';
import type { RecordedFile } from './recorded-files.ts';
import { outsideWorlds, unchangedFiles } from './recorded-files.ts';

/** What a download brings to a server. */
export interface PluginContent {
  files: NewFile[];
  pack?: McServerPack;
  /** Changes the text of `server.properties`. */
  properties?: (text: string) => string;
  /** The earlier pack's map, which this one replaces. */
  oldMap?: RecordedFile[];
}

export const isMapFile = (rel: string): boolean => rel.startsWith(`${PRISTINE_MAP_DIR}/`);
const isInMap = ({ name }: ArchiveFile): boolean => name.startsWith(MINECRAFT_PACK_MAP_DIR);
/**
 * Callers in a map wrap this in an arrow, since a bare callback would receive the index as rel.
 */
const asNewFile = (file: ArchiveFile, rel = file.name): NewFile => ({
  rel: posix.normalize(rel),
  content: file.read(),
});

async function readPack(manifest: ArchiveFile, files: readonly ArchiveFile[]): Promise<MinecraftPack> {
  const broken = (errors: string[]) =>
    new CodedError(
      'INVALID_PACK',
      fillParams(MINECRAFT_FAILURES.gameModeBroken, { reason: errors.join('; ') }),
    );
  // A failed read and a failed parse end in the same error.
  const content: unknown = await text(manifest.read())
    .then(JSON.parse)
    .catch(() => Promise.reject(broken([`${MINECRAFT_PACK_FILE} is not valid JSON`])));
  const names = files.map(({ name }) => name);
  const check = checkMinecraftPack(names, content, files.some(isInMap));
  if (!check.ok) throw broken(check.errors);
  return check.pack;
}

async function pristineMapFiles(serverDir: string): Promise<RecordedFile[]> {
  const folder = join(serverDir, PRISTINE_MAP_DIR);
  // A server without this folder has no old map, so a failed listing counts as empty.
  const entries = await readdir(folder, { recursive: true, withFileTypes: true }).catch(() => []);
  const rels = entries
    .filter((entry) => entry.isFile())
    .map((entry) => relative(serverDir, join(entry.parentPath, entry.name)).replaceAll(sep, '/'));
  // No hashes are passed, so each file that can be hashed counts as unchanged and is returned with
  // its present hash.
  return unchangedFiles(serverDir, rels);
}

async function packContent(
  { serverDir, pack: previous }: StoredServerConfig,
  { mapVersion, levelName = DEFAULT_LEVEL, properties }: MinecraftPack,
  files: readonly ArchiveFile[],
): Promise<PluginContent> {
  const plugins = files.filter(({ name }) => name.startsWith(MINECRAFT_PACK_PLUGINS_DIR));
  const map = files.filter(isInMap);
  // Filtered and escaped once, so the values stored with the pack are the same strings that are
  // written, and the next pack can be compared with them.
  const values = packPropertyValues(properties);
  return {
    files: [
      ...plugins.map((file) => asNewFile(file)),
      ...map.map((file) =>
        asNewFile(file, `${PRISTINE_MAP_DIR}/${file.name.slice(MINECRAFT_PACK_MAP_DIR.length)}`),
      ),
    ],
    pack: {
      hasMap: map.length > 0,
      mapVersion,
      levelName,
      ...(Object.keys(values).length && { properties: values }),
    },
    // Works on the text it is given later. The previous values tell a setting this pack changes
    // from one it merely repeats.
    properties: (text) => applyPackProperties(text, values, previous?.properties),
    oldMap: await pristineMapFiles(serverDir),
  };
}

/**
 * An archive without a manifest is extracted over the folder, except for the files that hold the streamer's own setup.
 */
async function overlayContent(
  config: StoredServerConfig,
  files: readonly ArchiveFile[],
): Promise<PluginContent> {
  // Both sides are compared in lower case, so Server.Properties in an archive is held back too.
  const kept = [EULA_FILE, PROPERTIES_FILE, config.serverJar.toLowerCase()];
  const offered = files.filter((file) => !isInMap(file)).map((file) => asNewFile(file));
  const allowed = offered.filter(({ rel }) => !kept.includes(rel.toLowerCase()));
  // The lookup for level.dat is on disk, so this shields worlds that already exist there, not one
  // the archive brings.
  return { files: await outsideWorlds(config.serverDir, allowed) };
}

/** The files can be read for as long as the archive is open. */
export async function archiveContent(
  config: StoredServerConfig,
  files: readonly ArchiveFile[],
): Promise<PluginContent> {
  const manifest = files.find(({ name }) => name === MINECRAFT_PACK_FILE);
  return manifest
    ? packContent(config, await readPack(manifest, files), files)
    : overlayContent(config, files);
}
