import { z } from 'zod';
import { hostedEntryPath, modPort, readerOf } from './fields.ts';

const windowSize = {
  width: z.int().min(320).max(7680),
  height: z.int().min(240).max(4320),
};

/** A web game whose files are installed and opened by the application. */
export const kvrInternalEngineConfigSchema = z.object({
  engine: z.literal('kvr-internal'),
  entry: hostedEntryPath,
  /** The addresses of the game's commands point at this port. */
  webhookPort: modPort,
  window: z.object(windowSize),
});

/** A web game that lies on the game host. */
export const kvrRemoteEngineConfigSchema = z.object({
  engine: z.literal('kvr-remote'),
  /** The game's part of the address. */
  gameKey: z.string().regex(/^[a-z][a-z0-9-]*$/, 'gameKey must be kebab-case'),
  entry: hostedEntryPath,
  webhookPort: modPort,
  window: z.object({ ...windowSize, fullscreen: z.boolean().optional() }),
});

export const parseKvrInternalEngineConfig = readerOf(kvrInternalEngineConfigSchema);
export const parseKvrRemoteEngineConfig = readerOf(kvrRemoteEngineConfigSchema);
