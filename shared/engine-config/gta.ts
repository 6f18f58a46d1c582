import { z } from 'zod';
import { readerOf } from './fields.ts';
import { gtaVEngineConfigSchema } from './gta-v.ts';
import { gtaSanAndreasDeEngineConfigSchema, gtaSanAndreasDeNativeEngineConfigSchema } from './san-andreas.ts';

/** GTA V comes last: it drops members that it doesn't know, and would take the others for its own. */
export const gtaEngineConfigSchema = z.union([
  gtaSanAndreasDeEngineConfigSchema,
  gtaSanAndreasDeNativeEngineConfigSchema,
  gtaVEngineConfigSchema,
]);
export type GtaEngineConfig = z.output<typeof gtaEngineConfigSchema>;

export const parseGtaEngineConfig = readerOf(gtaEngineConfigSchema);
