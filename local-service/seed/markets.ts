import type { Account } from '#shared/account/account.ts';
import { TIKTOK_REGIONS } from '#shared/live/tiktok-regions.ts';

const SEARCH_TERMS: Readonly<Record<string, string[]>> = {
  us: ['USA', 'America'],
  uk: ['Great Britain', 'England', 'Scotland', 'Wales'],
  nl: ['Holland'],
  tr: ['Türkiye'],
  ch: ['Schweiz', 'Suisse'],
  de: ['Deutschland'],
};

/** The countries that have a gift list of their own, under their international codes. */
export const markets = (): Account['giftSettings']['availableMarkets'] =>
  TIKTOK_REGIONS.map(({ code, label }) => {
    const searchTerms = SEARCH_TERMS[code];
    return {
      code: code === 'uk' ? 'GB' : code.toUpperCase(),
      name: label,
      ...(searchTerms && { searchTerms }),
    };
  });
