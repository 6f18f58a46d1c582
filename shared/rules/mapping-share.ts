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
  /** How many of them press Windows shortcuts. */
  shortcuts: { disabled: number; stillOn: number };
};

export type ImportMode = 'merge' | 'replace';

/** Without the characters that are mistaken for each other. */
export const SHARE_ALPHABET = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';
const GROUP = 4;
const WHOLE_CODE = new RegExp(`\\b[${SHARE_ALPHABET}]{${GROUP}}-[${SHARE_ALPHABET}]{${GROUP}}\\b`);

/** Typed or pasted text, also in full width, as a share code: two groups of four. */
export function formatCodeInput(text: string): string {
  const upper = text.normalize('NFKC').toUpperCase();
  // A code is often pasted with the sentence that it came in.
  const [code = upper] = WHOLE_CODE.exec(upper) ?? [];
  const signs = [...code].filter((sign) => SHARE_ALPHABET.includes(sign)).join('');
  return [signs.slice(0, GROUP), signs.slice(GROUP, 2 * GROUP)].filter(Boolean).join('-');
}

export const isCompleteCode = (code: string): boolean => code.replace('-', '').length === 2 * GROUP;
