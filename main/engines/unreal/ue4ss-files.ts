import { pathExists } from '#node/paths.ts';
import type { UnrealEngineConfig } from '#shared/engine-config/unreal.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import type { Loader } from '../loader/loader.ts';

/** The loader's id in the records. */
export const UE4SS_RUNTIME = 'ue4ss';
export const LIBRARY = 'UE4SS.dll';
/** A proxy library: the game loads it in place of the system's, and it loads UE4SS. */
export const PROXY = 'dwmapi.dll';
export const SETTINGS = 'UE4SS-settings.ini';

type Place = Pick<UnrealEngineConfig, 'binariesPath'>;

/** Relative to the game's folder, with "/", like all paths here. */
export const binDir = ({ binariesPath }: Place): string =>
  binariesPath
    .split(/[\\/]/)
    .filter((part) => part)
    .join('/');

/** The game's program, by which a copy is recognised. */
export const programOf = ({ exeName, ...place }: Place & Pick<UnrealEngineConfig, 'exeName'>): string =>
  `${binDir(place)}/${exeName}`;

/** UE4SS lies in a folder of its own, or, with older releases, right beside the game's program. */
export const ue4ssHomes = (config: Place): [modern: string, flat: string] => {
  const binaries = binDir(config);
  return [`${binaries}/ue4ss`, binaries];
};

/** Where the installed UE4SS has its mods, settings and signatures; null when there is none. */
export async function findUe4ssHome(folder: string, config: Place): Promise<string | null> {
  for (const home of ue4ssHomes(config)) {
    if (await pathExists(placeOf(folder, `${home}/${LIBRARY}`))) return home;
  }
  return null;
}

/** The library alone does nothing: the game only loads the proxy. */
export const hasUe4ss = async (folder: string, config: Place): Promise<boolean> =>
  (await findUe4ssHome(folder, config)) !== null && pathExists(placeOf(folder, `${binDir(config)}/${PROXY}`));

export async function ue4ssLoader(folder: string, config: Place): Promise<Loader> {
  const home = await findUe4ssHome(folder, config);
  return { installPath: folder, runtime: UE4SS_RUNTIME, mainFiles: home ? [`${home}/${LIBRARY}`] : [] };
}
