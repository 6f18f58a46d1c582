/*
 * Describes two configurations for San Andreas that share one layout and are told apart by
 * `profile`. Each member is first checked alone; the `superRefine` rules then compare members with
 * each other. As `holdsRecord` lets those rules run after a member has failed, they test the types
 * themselves and skip what can't be compared.
 */
import { z } from 'zod';
import {
  anyPort,
  distinctPaths,
  gameRelativePath,
  holdsRecord,
  includesPath,
  isText,
  isTextList,
  numericSteamAppId,
  pinnedDownloadUrlSchema,
  safeFileName,
  sha256Schema,
} from './fields.ts';
import { antiCheatSchema } from './stores-schema.ts';

const runtimeVersion = z
  .string()
  .regex(/^\d+(?:\.\d+){1,3}$/, 'runtime version must be numeric dotted notation');

const cleoReduxRuntimeSchema = z.strictObject({
  version: runtimeVersion,
  url: pinnedDownloadUrlSchema,
  /** Of the archive; the others are of the files in it. */
  sha256: sha256Schema,
  runtimeSha256: sha256Schema,
  iniFilesSha256: sha256Schema,
  inputSha256: sha256Schema,
});

const ultimateAsiLoaderRuntimeSchema = z.strictObject({
  version: runtimeVersion,
  url: pinnedDownloadUrlSchema,
  sha256: sha256Schema,
  loaderSha256: sha256Schema,
});

/**
 * Spread into both strict schemas, so a member added here is accepted, and required unless
 * optional, in both profiles.
 */
const sanAndreasDeLayoutShape = {
  engine: z.literal('gta'),
  steamAppId: numericSteamAppId,
  baseGameName: z.string().min(1).max(160),
  binariesPath: gameRelativePath,
  launcherExe: safeFileName('launcherExe'),
  epicAppName: z.string().regex(/^[0-9a-f]{32}$/i, 'epicAppName must be a 32-character hexadecimal id'),
  port: anyPort,
  modPlugin: gameRelativePath,
  modFiles: distinctPaths(gameRelativePath),
  antiCheat: antiCheatSchema,
  ipcDirs: z.array(gameRelativePath),
};

type Issues = z.core.$RefinementCtx;
const issue = (issues: Issues, member: string, message: string): void =>
  issues.addIssue({ code: 'custom', path: [member], message });

/** Each rule looks at what has the right type, even where another member is wrong. */
type Unchecked = { [member in 'binariesPath' | 'modPlugin' | 'modFiles' | 'ipcDirs' | 'proxyDll']?: unknown };

/** The mod may write nowhere but beside the game's binaries. */
function refineSanAndreasLayout(config: Unchecked, issues: Issues): void {
  // Without a plugin path and a list of files neither rule can be judged, and the members' own
  // errors already say so. A wrong `binariesPath` or `ipcDirs` skips only the first rule.
  const { binariesPath, modPlugin, modFiles, ipcDirs } = config;
  if (!isText(modPlugin) || !isTextList(modFiles)) return;
  if (isText(binariesPath) && isTextList(ipcDirs)) {
    // The closing "/" keeps out siblings: with "Game/Bin", "game/bin/mod.dll" passes and
    // "Game/Bin64/mod.dll" doesn't. Comparing beginnings is enough only because `gameRelativePath`
    // refuses "..".
    const prefix = `${binariesPath.toLowerCase()}/`;
    if (![modPlugin, ...modFiles, ...ipcDirs].every((path) => path.toLowerCase().startsWith(prefix))) {
      issue(issues, 'binariesPath', 'San Andreas mod and IPC paths must live under binariesPath');
    }
  }
  if (!includesPath(modFiles, modPlugin)) issue(issues, 'modFiles', 'modFiles must include modPlugin');
}

/**
 * Doesn't compare `proxyDll` with `binariesPath`: it has to be among `modFiles`, and
 * `refineSanAndreasLayout` holds those to that folder.
 */
function refineProxy({ modPlugin, modFiles, proxyDll }: Unchecked, issues: Issues): void {
  if (!isText(proxyDll)) return;
  if (isTextList(modFiles) && !includesPath(modFiles, proxyDll)) {
    issue(issues, 'modFiles', 'modFiles must include proxyDll');
  }
  // A list of one, to get the comparison that ignores case: "Bin/A.dll" and "bin/a.dll" are the
  // same file.
  if (isText(modPlugin) && includesPath([modPlugin], proxyDll)) {
    issue(issues, 'proxyDll', 'proxyDll and modPlugin must be different files');
  }
}

/** With CLEO Redux, for mods that are scripts. */
export const gtaSanAndreasDeEngineConfigSchema = z
  .strictObject({
    ...sanAndreasDeLayoutShape,
    profile: z.literal('san-andreas-de'),
    runtimes: z.strictObject({
      cleoRedux: cleoReduxRuntimeSchema,
      ultimateAsiLoader: ultimateAsiLoaderRuntimeSchema,
    }),
  })
  .superRefine(refineSanAndreasLayout, { when: holdsRecord });
export type GtaSanAndreasDeEngineConfig = z.output<typeof gtaSanAndreasDeEngineConfigSchema>;

/** The game itself loads the mod, as a library that it expects there. */
export const gtaSanAndreasDeNativeEngineConfigSchema = z
  .strictObject({
    ...sanAndreasDeLayoutShape,
    profile: z.literal('san-andreas-de-native'),
    /** Somebody else's copy of it is never overwritten. */
    proxyDll: gameRelativePath,
  })
  .superRefine(refineSanAndreasLayout, { when: holdsRecord })
  .superRefine(refineProxy, { when: holdsRecord });
export type GtaSanAndreasDeNativeEngineConfig = z.output<typeof gtaSanAndreasDeNativeEngineConfigSchema>;
