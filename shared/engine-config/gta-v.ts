import { z } from 'zod';
import { anyPort, nonEmptyText, sha256Schema } from './fields.ts';
import { antiCheatSchema, storesSchema } from './stores-schema.ts';

const GTA_V_EDITIONS = ['legacy', 'enhanced'] as const;
export type GtaVEdition = (typeof GTA_V_EDITIONS)[number];

/** One build of ChaosMod V: the mod speaks to no other. */
const chaosModVSchema = z.object({
  sourceRepo: z.string().regex(/^[\w.-]+\/[\w.-]+$/, "sourceRepo must be 'owner/repo'"),
  tag: nonEmptyText,
  asset: nonEmptyText,
  /** Of the plugin, not of the archive. */
  sha256: sha256Schema.optional(),
});
export type ChaosModVPin = z.output<typeof chaosModVSchema>;

export const gtaVEngineConfigSchema = z.object({
  engine: z.literal('gta'),
  profile: z.literal('gta-v').optional(),
  /** Both are declared, whichever edition the game is. */
  steamAppIds: z.object({ legacy: nonEmptyText, enhanced: nonEmptyText }),
  /** Absent: legacy. */
  edition: z.enum(GTA_V_EDITIONS).optional(),
  port: anyPort,
  modPlugin: nonEmptyText,
  runtimes: z.object({ chaosModV: chaosModVSchema.optional() }).optional(),
  antiCheat: antiCheatSchema,
  ipcDirs: z.array(z.string()).default([]),
  stores: storesSchema.optional(),
});
export type GtaVEngineConfig = z.output<typeof gtaVEngineConfigSchema>;
