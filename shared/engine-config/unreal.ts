import { z } from 'zod';
import { anyPort, nonEmptyText, safeFileName } from './fields.ts';
import { antiCheatSchema, storesSchema } from './stores-schema.ts';

const ue4ssSchema = z.object({
  /** "stock": the official release. */
  variant: z.enum(['stock', 'brevald-palworld']),
  /** "owner/repo" of the releases, where it isn't the variant's own. */
  sourceRepo: z.string().optional(),
  sourceTag: z.string().optional(),
  /** Forced into "UE4SS-settings.ini" after an install. */
  settingsPatch: z.record(z.string(), z.string()).optional(),
  /** Developer mods of the release that are switched off. */
  disabledMods: z.array(z.string().regex(/^[A-Za-z0-9_-]+$/)).optional(),
});
export type Ue4ssConfig = z.output<typeof ue4ssSchema>;

const launcherExe = safeFileName('launcherExe');

export const unrealEngineConfigSchema = z.object({
  engine: z.literal('unreal'),
  port: anyPort,
  binariesPath: nonEmptyText,
  /** The shipping executable, by which the game is recognised. */
  exeName: nonEmptyText,
  /** Started in place of `exeName` when the game isn't on Steam. */
  launcherExe: launcherExe.optional(),
  modFolder: nonEmptyText,
  ue4ss: ue4ssSchema,
  antiCheat: antiCheatSchema.optional(),
  /** Removed with the mod. */
  ipcDirs: z.array(z.string()).default([]),
  stores: storesSchema.optional(),
});

export type UnrealEngineConfig = Omit<z.output<typeof unrealEngineConfigSchema>, 'antiCheat' | 'stores'> & {
  /** Whatever the catalogue declares; null is the only value that means "none". */
  antiCheat: unknown;
};

const needed = z.looseObject({
  engine: z.literal('unreal'),
  port: z.number(),
  binariesPath: z.string(),
  exeName: z.string(),
  modFolder: z.string(),
  ue4ss: z.looseObject({ variant: ue4ssSchema.shape.variant }),
});

/**
 * More lenient than the shape: the catalogue holds records that were never checked against it, and their games are
 * installed and running.
 */
export function parseUnrealEngineConfig(raw: unknown): UnrealEngineConfig | null {
  const { data } = needed.safeParse(raw);
  if (!data) return null;
  const launcher = launcherExe.safeParse(data.launcherExe).data;
  const { engine, port, binariesPath, exeName, modFolder, ue4ss } = data;
  return {
    engine,
    port,
    binariesPath,
    exeName,
    modFolder,
    ue4ss: ue4ss as Ue4ssConfig,
    ...(launcher !== undefined && { launcherExe: launcher }),
    antiCheat: data.antiCheat ?? null,
    ipcDirs: Array.isArray(data.ipcDirs) ? data.ipcDirs.filter((folder) => typeof folder === 'string') : [],
  };
}
