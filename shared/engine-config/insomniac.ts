/*
 * Checks an `insomniac` configuration and yields it typed, or null when anything is off: an
 * unknown member, a port below 1024, or a mod file listed twice, even if only the case differs.
 */
import { z } from 'zod';
import { distinctPaths, modPort, numericSteamAppId, readerOf } from './fields.ts';
import { storesSchema } from './stores-schema.ts';

export const insomniacEngineConfigSchema = z.strictObject({
  engine: z.literal('insomniac'),
  steamAppId: numericSteamAppId,
  port: modPort,
  exeName: z.string().regex(/^[A-Za-z0-9._-]+\.exe$/, 'exeName must be a safe .exe filename'),
  /** Everything that the install puts beside the game, and nothing else. */
  modFiles: distinctPaths(
    z.string().regex(/^[A-Za-z0-9._-]+$/, 'modFiles entries must be safe root-level filenames'),
  ),
  stores: storesSchema.optional(),
});
export type InsomniacEngineConfig = z.output<typeof insomniacEngineConfigSchema>;

export const parseInsomniacEngineConfig = readerOf(insomniacEngineConfigSchema);
