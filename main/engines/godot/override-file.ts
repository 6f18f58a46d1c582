import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import type { GodotEngineConfig } from '#shared/engine-config/godot.ts';
import type { FolderChanges } from '../../mods/install/folder-changes.ts';
import type { TheirText } from '../their-text.ts';
import { readTheirText } from '../their-text.ts';
import { addAutoloadLine, hasAutoloadLine, removeAutoloadLine } from './autoload.ts';

/** The game reads its settings from here, and the scripts that it starts with. */
export const OVERRIDE_CFG = 'override.cfg';

const godotAutoloadLine = ({ modFolder, autoload }: GodotEngineConfig): string =>
  `${autoload.name}="*${modFolder}/${autoload.script}"`;

/** Null when there is none, or none that can be read. */
const readOverride = (folder: string): Promise<TheirText | null> =>
  readTheirText(join(folder, OVERRIDE_CFG)).catch(() => null);

export const autoloadRegistered = async (folder: string, config: GodotEngineConfig): Promise<boolean> =>
  hasAutoloadLine((await readOverride(folder))?.text ?? '', godotAutoloadLine(config));

/** Throws when the file can't be read: writing it would lose the streamer's other settings. */
export async function registerAutoload(changes: FolderChanges, config: GodotEngineConfig): Promise<void> {
  const present = await readTheirText(join(changes.installPath, OVERRIDE_CFG));
  const line = godotAutoloadLine(config);
  const registered = addAutoloadLine(present?.text ?? '', line);
  // A file that holds nothing else was created for the mod, and is removed with it.
  const shared = registered !== addAutoloadLine('', line);
  const content = present?.encode(registered) ?? Buffer.from(registered);
  await changes.write([{ rel: OVERRIDE_CFG, content: [content] }], { shared });
}

export async function unregisterAutoload(folder: string, { autoload }: GodotEngineConfig): Promise<void> {
  const present = await readOverride(folder);
  if (!present) return;
  const rest = removeAutoloadLine(present.text, autoload.name);
  if (rest !== present.text) await writeFileAtomic(join(folder, OVERRIDE_CFG), present.encode(rest));
}
