import type { LivePlatform } from '../live/platforms.ts';
import type { TriggerMapping } from './trigger-mapping.ts';

/** Whoever has the code may copy a game's rules, as they are at that time. */
export type MappingShare = { code: string };

/** Gifts that viewers of the importer's country can't send. */
export type CountryWarning = {
  unavailableMappingCount: number;
  marketName: string;
  gifts: { name: string }[];
};

export type MappingSharePreview = {
  gameId: string;
  gameName: string;
  sharerName: string;
  isOwn: boolean;
  counts: { total: number; withAudio: number } & Partial<Record<LivePlatform, number>>;
  countryWarning: CountryWarning | null;
};

/** What an import has added. */
export type SharedMappings = {
  gameId: string;
  mappings: TriggerMapping[];
  countryWarning: CountryWarning | null;
};
