/*
 * Turns the archive of a UE4SS release into a plan of what to write into a copy of a game.
 * Settings and mod lists are read as text, patched or merged with the installed ones, and go into
 * lasting; the other archive files go into files unchanged. The plan itself writes nothing, and it
 * throws if the library, the proxy or a setting required by the store is missing.
 */
import { Readable } from 'node:stream';
import { text } from 'node:stream/consumers';
import type { ArchiveFile } from '#node/archive.ts';
import { storeOverlay } from '#shared/engine-config/stores.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fillParams } from '#shared/text-key.ts';
import type { NewFile } from '../../mods/install/folder-changes.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import type { TheirText } from '../their-text.ts';
import { readTheirText } from '../their-text.ts';
import type { UnrealCopy } from './config.ts';
import { readModsJson, readModsTxt, setInModsJson, setInModsTxt } from './mod-lists.ts';
import { applySettingsPatch, failOnUnappliedRequiredKeys } from './settings-patch.ts';
import { binDir, findUe4ssHome, LIBRARY, PROXY, SETTINGS } from './ue4ss-files.ts';

export interface Ue4ssPlan {
  library: string;
  proxy: string;
  files: NewFile[];
  /** Its settings and its lists of mods, adjusted to this game. */
  lasting: NewFile[];
}

type Lists = { release: string; earlier: string; disabledMods: readonly string[] };

/** The release has lists of its own; the earlier ones' entries are merged into them. */
const mergeModsTxt = ({ release, earlier, disabledMods }: Lists): string => {
  // Earlier entries override the release's switches, and disabledMods override both. With
  // "Keybinds : 1" in the release, "Keybinds : 0" and "Boats : 1" earlier, and Cheats disabled,
  // the result has Keybinds 0, Boats 1 and Cheats 0.
  const merged = setInModsTxt(release, readModsTxt(earlier));
  const present = readModsTxt(merged);
  // A disabled name that is in neither list is dropped here, as setting it would add an entry.
  const disabled = disabledMods.filter((name) => present.has(name));
  return setInModsTxt(merged, new Map(disabled.map((name) => [name, '0'])));
};

const mergeModsJson = ({ release, earlier, disabledMods }: Lists): string => {
  const merged = setInModsJson(release, readModsJson(earlier));
  const present = readModsJson(merged);
  const disabled = disabledMods.filter((name) => present.has(name));
  return setInModsJson(merged, new Map(disabled.map((name) => [name, false])));
};

function patchSettings({ config, store }: UnrealCopy, game: CatalogGame, settings: string | null) {
  const patch = config.ue4ss.settingsPatch ?? {};
  // Only keys from the store's own overlay are required; other keys of the patch may be missing
  // from the settings.
  const required = new Set(Object.keys((store && storeOverlay(game, store)?.ue4ssSettingsPatch) || {}));
  // Without any settings file no key can be applied, so the whole patch counts as unapplied.
  if (settings === null) {
    failOnUnappliedRequiredKeys(Object.keys(patch), required, LOADER_FAILURES.ue4ssNoSettings);
    return null;
  }
  if (!Object.keys(patch).length) return settings;
  const { text: patched, unapplied } = applySettingsPatch(settings, patch);
  failOnUnappliedRequiredKeys(unapplied, required, LOADER_FAILURES.ue4ssNoSuchSetting);
  if (unapplied.length) {
    const keys = unapplied.join(', ');
    // A key that isn't required costs a warning, and the rest of the patch still applies.
    console.warn(`[unreal] settingsPatch keys absent from UE4SS-settings.ini, skipped: ${keys}`);
  }
  return patched;
}

/**
 * Plans which file of a release's archive goes where in this copy of the game. Throws for an archive without the
 * loader.
 */
export async function planUe4ss(
  archive: readonly ArchiveFile[],
  copy: UnrealCopy,
  game: CatalogGame,
): Promise<Ue4ssPlan> {
  const { folder, config } = copy;
  const binaries = binDir(config);
  const find = (name: string) => archive.find((file) => file.name.toLowerCase() === name.toLowerCase());
  // The folder layout wins if an archive holds the library in both places.
  const library = find(`ue4ss/${LIBRARY}`) ?? find(LIBRARY);
  const proxy = find(PROXY);
  if (!library || !proxy) {
    throw new Error(fillParams(LOADER_FAILURES.ue4ssMissing, { file: library ? PROXY : LIBRARY }));
  }

  // Cutting off the file name leaves the folder with its slash: "ue4ss/UE4SS.dll" gives "ue4ss/",
  // and "UE4SS.dll" gives an empty prefix.
  const home = library.name.slice(0, -LIBRARY.length);
  // The installed home can differ from the release's, for instance flat before and "ue4ss" now.
  // Earlier files are read from the installed one, but written to the release's.
  const presentHome = (await findUe4ssHome(folder, config)) ?? `${binaries}/${home}`.replace(/\/$/, '');
  const readThere = (name: string) =>
    readTheirText(placeOf(folder, `${presentHome}/${name}`)).catch(() => null);
  // Files read as text are noted here, so that they aren't planned a second time with their
  // unpatched content.
  const special = new Set<ArchiveFile>();
  const readShipped = async (name: string) => {
    const file = find(home + name);
    if (!file) return null;
    special.add(file);
    return text(Readable.from(file.read()));
  };

  const lasting: NewFile[] = [];
  const add = (name: string, content: string | null, earlier: TheirText | null) => {
    if (content === null) return;
    // An earlier file's encoding is kept; without one the text becomes UTF-8.
    const bytes = earlier?.encode(content) ?? Buffer.from(content);
    lasting.push({ rel: `${binaries}/${home}${name}`, content: [bytes] });
  };
  const shipped = await readShipped(SETTINGS);
  // The installed settings matter only when the release ships none; otherwise the shipped ones
  // replace them.
  const theirs = shipped === null ? await readThere(SETTINGS) : null;
  add(SETTINGS, patchSettings(copy, game, shipped ?? theirs?.text ?? null), theirs);
  const disabledMods = config.ue4ss.disabledMods ?? [];
  for (const [name, merge] of [
    ['Mods/mods.txt', mergeModsTxt],
    ['Mods/mods.json', mergeModsJson],
  ] as const) {
    const release = await readShipped(name);
    const earlier = await readThere(name);
    // A list that the release doesn't ship isn't planned, even if an earlier one exists.
    if (release !== null) add(name, merge({ release, earlier: earlier?.text ?? '', disabledMods }), earlier);
  }

  // This must come after the readShipped calls, which fill special. The sort is stable, so it
  // moves just the proxy to the end.
  const files = archive
    .filter((file) => !special.has(file))
    // Without the library it would keep the game from starting.
    .toSorted((a, b) => Number(a === proxy) - Number(b === proxy))
    .map((file) => ({ rel: `${binaries}/${file.name}`, content: file.read() }));
  return { library: `${binaries}/${library.name}`, proxy: `${binaries}/${proxy.name}`, files, lasting };
}
