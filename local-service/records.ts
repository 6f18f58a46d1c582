import type { AudioUpload } from '#shared/catalogue.ts';
import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import type { FlagValues } from './flags.ts';

/** Uploads keep their place below the service, whose address may change. */
export type StoredUpload = Omit<AudioUpload, 'url'> & { path: string };

/** What an account holds beside its log-in, in the order in which it is listed. */
export interface AccountRecords {
  /** Where this account differs from everybody. */
  flags: FlagValues;
  userGames: { gameId: string; keyboardGapMs?: number }[];
  mappings: TriggerMapping[];
  audio: StoredUpload[];
}

export const noRecords = (): AccountRecords => ({ flags: {}, userGames: [], mappings: [], audio: [] });
