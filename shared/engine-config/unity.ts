import { z } from 'zod';
import { gameRelativePath, modPort, readerOf, safeFileName } from './fields.ts';
import { antiCheatSchema, storesSchema } from './stores-schema.ts';

const loaderOf = <K extends string>(kind: K) =>
  z.strictObject({
    kind: z.literal(kind),
    /** Holds nothing but the mod. */
    modFolder: gameRelativePath,
    /** The file that shows that the mod is there, relative to `modFolder`. */
    marker: gameRelativePath,
  });

/** Only games with a mod loader of their own have one; all others are modded through BepInEx. */
export const unityEngineConfigSchema = z.strictObject({
  engine: z.literal('unity'),
  port: modPort,
  loader: z.discriminatedUnion('kind', [loaderOf('tfp-native'), loaderOf('none')]),
  exeName: safeFileName('exeName').optional(),
  antiCheat: antiCheatSchema,
  stores: storesSchema.optional(),
});
export type UnityEngineConfig = z.output<typeof unityEngineConfigSchema>;

export const parseUnityEngineConfig = readerOf(unityEngineConfigSchema);
