import { z } from 'zod';
import { gameRelativePath, modPort, readerOf } from './fields.ts';
import { antiCheatSchema } from './stores-schema.ts';

export const godotEngineConfigSchema = z.strictObject({
  engine: z.literal('godot'),
  /** The mod's own manifest names the same one. */
  port: modPort,
  exeName: z.string().regex(/^[A-Za-z0-9._ -]+\.exe$/, 'exeName must be a safe .exe filename'),
  /** Holds nothing but the mod. */
  modFolder: gameRelativePath,
  /** The script that the game starts with. */
  autoload: z.strictObject({
    name: z.string().regex(/^[A-Za-z_][A-Za-z0-9_]*$/, 'autoload name must be a GDScript identifier'),
    script: z
      .string()
      .regex(/^[A-Za-z0-9_-]+\.gd$/, 'autoload script must be a .gd file name inside modFolder'),
  }),
  antiCheat: antiCheatSchema,
});
export type GodotEngineConfig = z.output<typeof godotEngineConfigSchema>;

export const parseGodotEngineConfig = readerOf(godotEngineConfigSchema);
