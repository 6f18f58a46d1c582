import { z } from 'zod';
import { readerOf } from './fields.ts';

export const minecraftEngineConfigSchema = z.strictObject({
  engine: z.literal('minecraft'),
  /** "local": a server on this machine; "remote": the service passes commands on. */
  hosting: z.enum(['local', 'remote']),
  serverVersion: z.string().regex(/^\d+\.\d+(?:\.\d+)?$/, 'serverVersion must look like 26.3 or 1.21.4'),
  /** The server pack brings a world. */
  map: z.boolean().optional(),
});

export const parseMinecraftEngineConfig = readerOf(minecraftEngineConfigSchema);
