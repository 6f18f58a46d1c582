import { readdir } from 'node:fs/promises';
import { pathExists } from '#node/paths.ts';
import type { UnityEngineConfig } from '#shared/engine-config/unity.ts';
import { parseUnityEngineConfig } from '#shared/engine-config/unity.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { hashFileAsync } from '../../mods/ledger/file-hash.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import { getFootprint } from '../../mods/ledger/ledgers.ts';

/** The mod loader of most Unity games. It comes with the mod's archive, and other mods may use it, too. */
export const BEPINEX_RUNTIME = 'bepinex';

export const PLUGINS = 'BepInEx/plugins';
/** The folders of our mods. */
const PLUGIN_DIR_RELS = [`${PLUGINS}/EmbeddedServer`, `${PLUGINS}/Kelvori`];
const BEPINEX_CORE_DLL_RELS = ['BepInEx/core/BepInEx.dll', 'BepInEx/core/BepInEx.Core.dll'];

export const isBepInExCore = (rel: string): boolean =>
  BEPINEX_CORE_DLL_RELS.some((core) => core.toLowerCase() === rel.toLowerCase());

/** Only games that load mods by themselves have one. */
export const nativeUnityConfig = ({ engineConfig }: CatalogGame): UnityEngineConfig | null =>
  parseUnityEngineConfig(engineConfig);

export const sharedRuntimeForGame = (game: CatalogGame): typeof BEPINEX_RUNTIME | null =>
  nativeUnityConfig(game) ? null : BEPINEX_RUNTIME;

/** The folders that hold nothing but the mod. */
export const ownFolders = (game: CatalogGame): string[] => {
  const native = nativeUnityConfig(game);
  return native ? [native.loader.modFolder] : PLUGIN_DIR_RELS;
};

async function bepInExCoreDll(installPath: string): Promise<string | null> {
  for (const rel of BEPINEX_CORE_DLL_RELS) {
    const path = placeOf(installPath, rel);
    if (await pathExists(path)) return path;
  }
  return null;
}

export const hasBepInEx = async (installPath: string): Promise<boolean> =>
  (await bepInExCoreDll(installPath)) !== null;

export async function bepInExFingerprint(installPath: string): Promise<string> {
  const core = await bepInExCoreDll(installPath);
  return (core && (await hashFileAsync(core))) ?? '';
}

export const hasPluginBelow = async (installPath: string, rel: string): Promise<boolean> =>
  (await readdir(placeOf(installPath, rel), { recursive: true }).catch(() => [])).some((name) =>
    /\.dll$/i.test(name),
  );

/** The libraries, and the settings by which the loader starts: without any of them the mod doesn't load. */
const NEEDED = /(\.dll|(^|\/)doorstop_config\.ini)$/i;

/** An antivirus may take a file any day. */
async function hasRecordedFiles(installPath: string, { id }: CatalogGame): Promise<boolean> {
  const needed = getFootprint(installPath, id)?.files.filter(({ rel }) => NEEDED.test(rel)) ?? [];
  return (await Promise.all(needed.map(({ rel }) => pathExists(placeOf(installPath, rel))))).every(Boolean);
}

export async function hasMod(installPath: string, game: CatalogGame): Promise<boolean> {
  if (!(await hasRecordedFiles(installPath, game))) return false;
  const native = nativeUnityConfig(game)?.loader;
  if (native) return pathExists(placeOf(installPath, `${native.modFolder}/${native.marker}`));
  const found = await Promise.all(PLUGIN_DIR_RELS.map((rel) => hasPluginBelow(installPath, rel)));
  return found.some(Boolean);
}
