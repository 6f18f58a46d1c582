import { join, posix } from 'node:path';

export interface ProbeSpec {
  /** Where the loader may be, the likeliest place first. */
  loaderCandidates: string[];
  logPath: string;
  /** A file that can switch the loader off. */
  enabledConfigPath: string | null;
  extraMotwCandidates: string[];
}

type MakeSpec = (installPath: string, ownedRelFiles: readonly string[]) => ProbeSpec | null;

const place = (installPath: string, rel: string) => join(installPath, ...rel.split('/'));

function unitySpec(installPath: string, ownedRelFiles: readonly string[]): ProbeSpec | null {
  // Some games load mods by themselves; then no file of ours belongs to the usual loader.
  const usesLoader =
    !ownedRelFiles.length || ownedRelFiles.some((rel) => /^(bepinex\/|winhttp\.dll$)/i.test(rel));
  if (!usesLoader) return null;
  return {
    loaderCandidates: [join(installPath, 'winhttp.dll')],
    logPath: join(installPath, 'BepInEx', 'LogOutput.log'),
    enabledConfigPath: join(installPath, 'doorstop_config.ini'),
    extraMotwCandidates: [],
  };
}

const gtaSpec: MakeSpec = (installPath) => ({
  loaderCandidates: [join(installPath, 'ScriptHookV.dll')],
  logPath: join(installPath, 'ScriptHookV.log'),
  enabledConfigPath: null,
  extraMotwCandidates: [join(installPath, 'dinput8.dll')],
});

function unrealSpec(installPath: string, ownedRelFiles: readonly string[]): ProbeSpec | null {
  const named = (name: string) => ownedRelFiles.find((rel) => posix.basename(rel).toLowerCase() === name);
  const runtime = named('ue4ss.dll');
  if (!runtime) return null;
  const folder = posix.dirname(runtime);
  const proxy = named('dwmapi.dll');
  const candidates = proxy ? [proxy] : [`${folder}/dwmapi.dll`, `${posix.dirname(folder)}/dwmapi.dll`];
  return {
    loaderCandidates: candidates.map((rel) => place(installPath, rel)),
    logPath: place(installPath, `${folder}/UE4SS.log`),
    enabledConfigPath: null,
    extraMotwCandidates: [place(installPath, runtime)],
  };
}

const ENGINE_SPECS: ReadonlyMap<string, MakeSpec> = new Map([
  ['unity', unitySpec],
  ['gta', gtaSpec],
  ['unreal', unrealSpec],
]);

/** Which files tell whether an engine's mod loader ran; null when the mod has none. */
export const specFor = (
  engine: string,
  installPath: string,
  ownedRelFiles: readonly string[],
): ProbeSpec | null =>
  ENGINE_SPECS.get(engine)?.(
    installPath,
    ownedRelFiles.map((rel) => rel.replaceAll('\\', '/')),
  ) ?? null;
