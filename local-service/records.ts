import type { z } from 'zod';
import type { AudioUpload } from '#shared/catalogue.ts';
import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import type { FlagValues } from './flags.ts';
import type { scareCreateSchema, soundCreateSchema, webhookCreateSchema } from './routes/rule-schemas.ts';
import type { SettingsFamily } from './routes/settings.ts';

/** Uploads keep their place below the service, whose address may change. */
export type StoredUpload = Omit<AudioUpload, 'url'> & { path: string };

type Rule<S extends z.ZodType> = z.output<S> & { id: string; enabled: boolean };
export type Sound = Rule<typeof soundCreateSchema>;
export type Scare = Rule<typeof scareCreateSchema> & { mediaType: 'image' };
export type Webhook = Rule<typeof webhookCreateSchema>;

export interface VoiceOverride {
  id: string;
  tiktokUsername: string;
  voice: string | null;
  enabled: boolean;
}

/** What an account holds beside its log-in, in the order in which it is listed. */
export interface AccountRecords {
  /** Where this account differs from everybody. */
  flags: FlagValues;
  settings: Partial<Record<SettingsFamily, Record<string, string>>>;
  userGames: { gameId: string; keyboardGapMs?: number }[];
  mappings: TriggerMapping[];
  audio: StoredUpload[];
  sounds: Sound[];
  scares: Scare[];
  /** Pictures that were sent for scares and elsewhere. */
  pictures: { path: string; uploadedAt: string; forScares: boolean }[];
  voiceOverrides: VoiceOverride[];
  webhooks: Webhook[];
  /** Beside the default profile, which everybody has. */
  webhookProfiles: { id: string; name: string | null }[];
}

export const noRecords = (): AccountRecords => ({
  flags: {},
  settings: {},
  userGames: [],
  mappings: [],
  audio: [],
  sounds: [],
  scares: [],
  pictures: [],
  voiceOverrides: [],
  webhooks: [],
  webhookProfiles: [],
});
