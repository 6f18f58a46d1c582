import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import type { GodotEngineConfig } from '#shared/engine-config/godot.ts';
import type { FolderChanges } from '../../mods/install/folder-changes.ts';
import { addAutoloadLine, hasAutoloadLine, removeAutoloadLine } from './autoload.ts';

/** The game reads its settings from here, and the scripts that it starts with. */
export const OVERRIDE_CFG = 'override.cfg';

const godotAutoloadLine = ({ modFolder, autoload }: GodotEngineConfig): string =>
  `${autoload.name}="*${modFolder}/${autoload.script}"`;

/** Null when there is none, or none that can be read. */
const readOverride = (folder: string): Promise<string | null> =>
  readFile(join(folder, OVERRIDE_CFG), 'utf8').catch(() => null);

export const autoloadRegistered = async (folder: string, config: GodotEngineConfig): Promise<boolean> =>
  hasAutoloadLine((await readOverride(folder)) ?? '', godotAutoloadLine(config));

/** A file that can't be read stops this: it would lose the streamer's other settings. */
export async function registerAutoload(changes: FolderChanges, config: GodotEngineConfig): Promise<void> {
  const text = await readFile(join(changes.installPath, OVERRIDE_CFG), 'utf8').catch((error) => {
    if (error.code === 'ENOENT') return '';
    throw error;
  });
  const line = godotAutoloadLine(config);
  const registered = addAutoloadLine(text, line);
  // A file that holds nothing else was made for the mod, and goes with it.
  const shared = registered !== addAutoloadLine('', line);
  await changes.write([{ rel: OVERRIDE_CFG, content: [Buffer.from(registered)] }], { shared });
}

export async function unregisterAutoload(folder: string, { autoload }: GodotEngineConfig): Promise<void> {
  const text = await readOverride(folder);
  if (text === null) return;
  const rest = removeAutoloadLine(text, autoload.name);
  if (rest !== text) await writeFileAtomic(join(folder, OVERRIDE_CFG), rest);
}
