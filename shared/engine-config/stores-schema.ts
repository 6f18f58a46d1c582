import { z } from 'zod';
import { nonEmptyText } from './fields.ts';
import { STORE_LAUNCH_STRATEGIES } from './stores.ts';

/** The interface asks for the label; installers only ask whether there is a declaration. */
export const antiCheatSchema = z
  .looseObject({ type: z.string(), steamAppId: nonEmptyText, label: nonEmptyText })
  .nullable();
export type AntiCheat = NonNullable<z.output<typeof antiCheatSchema>>;

/** How the build of another store differs from the game that the rest of the configuration describes. */
const storeOverlaySchema = z.strictObject({
  binariesPath: nonEmptyText.optional(),
  exeName: nonEmptyText.optional(),
  /** The folder's name, where it isn't the game's. */
  folderName: nonEmptyText.optional(),
  ue4ssSettingsPatch: z.record(z.string(), z.string()).optional(),
  /** Has to be said: this build has no anti-cheat. */
  antiCheat: z.null(),
  launch: z.enum(STORE_LAUNCH_STRATEGIES),
});
export type StoreOverlay = z.output<typeof storeOverlaySchema>;

export const storesSchema = z.object({
  xbox: storeOverlaySchema.optional(),
  epic: storeOverlaySchema.optional(),
});
