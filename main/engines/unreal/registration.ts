/*
 * Switches a mod on in UE4SS's two mod lists after an install and takes it off them again on
 * removal. LISTS pairs the name of a list with the functions that add and remove an entry in its
 * format, so both directions walk the same table. Registering goes through FolderChanges, while
 * unregistering first restores former content from the footprint and then edits what is left.
 */
import { writeFileAtomic } from '#node/files.ts';
import type { UnrealEngineConfig } from '#shared/engine-config/unreal.ts';
import type { FolderChanges, NewFile } from '../../mods/install/folder-changes.ts';
import { restoreFormerContent } from '../../mods/install/former-content.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import type { FootprintFile } from '../../mods/ledger/records.ts';
import { readTheirText } from '../their-text.ts';
import { removeFromModsJson, removeFromModsTxt, setInModsJson, setInModsTxt } from './mod-lists.ts';
import { ue4ssHomes } from './ue4ss-files.ts';

/** UE4SS starts the mods that either of these lists names. */
const LISTS = [
  {
    name: 'Mods/mods.txt',
    // The text list stores a switch as '1' or '0', the JSON list as a boolean.
    add: (text: string, mod: string) => setInModsTxt(text, new Map([[mod, '1']])),
    remove: removeFromModsTxt,
  },
  {
    name: 'Mods/mods.json',
    add: (text: string, mod: string) => setInModsJson(text, new Map([[mod, true]])),
    remove: removeFromModsJson,
  },
];

/** A missing list isn't created. */
export async function registerMod(changes: FolderChanges, home: string, modFolder: string): Promise<void> {
  const files: NewFile[] = [];
  for (const { name, add } of LISTS) {
    const rel = `${home}/${name}`;
    const list = await readTheirText(placeOf(changes.installPath, rel)).catch(() => null);
    if (list) files.push({ rel, content: [list.encode(add(list.text, modFolder))] });
  }
  // Both lists go into one write, and with neither present nothing is written.
  if (files.length) await changes.write(files, { shared: true });
}

/** Restores the lists from before the mod. If they were changed since, only its entries are removed. */
export async function unregisterMod(
  folder: string,
  config: Pick<UnrealEngineConfig, 'binariesPath' | 'modFolder'>,
  footprint: readonly FootprintFile[],
  signal: AbortSignal,
): Promise<void> {
  // The loader may lie in either home, so up to four paths are tried.
  const lists = ue4ssHomes(config).flatMap((home) =>
    LISTS.map(({ name, remove }) => ({ rel: `${home}/${name}`, remove })),
  );
  const known = footprint.filter((file) => lists.some(({ rel }) => rel === file.rel));
  await restoreFormerContent(folder, known, signal);
  // This has to follow the restoring, because it reads the lists as that left them and strips
  // entries still naming the mod.
  for (const { rel, remove } of lists) {
    signal.throwIfAborted();
    const path = placeOf(folder, rel);
    const list = await readTheirText(path).catch(() => null);
    if (!list) continue;
    const rest = remove(list.text, config.modFolder);
    // A list without the mod's entry keeps its bytes and isn't rewritten.
    if (rest !== list.text) await writeFileAtomic(path, list.encode(rest));
  }
}
