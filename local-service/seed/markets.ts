import type { Account } from '#shared/account.ts';

const NAMES = `US United States, GB United Kingdom, DE Germany, RO Romania, ES Spain, BE Belgium, FR France,
  CA Canada, JP Japan, BR Brazil, MX Mexico, CO Colombia, AR Argentina, CL Chile, AU Australia, KR South Korea,
  PE Peru, PL Poland, SG Singapore, IT Italy, ID Indonesia, TH Thailand, SA Saudi Arabia, IL Israel,
  NL Netherlands, IE Ireland, PT Portugal, GR Greece, AT Austria, CH Switzerland, HU Hungary, SK Slovakia,
  DK Denmark, NO Norway, SE Sweden, NZ New Zealand, JM Jamaica, TR Türkiye, UA Ukraine, BY Belarus, NG Africa,
  CD DR Congo, GE Central Asia & Caucasus, KZ Kazakhstan, AZ Azerbaijan, KG Kyrgyzstan, MY Malaysia,
  PH Philippines, VN Vietnam, NP Nepal`;

const SEARCH_TERMS: Readonly<Record<string, string[]>> = {
  US: ['USA', 'America'],
  GB: ['Great Britain', 'England', 'Scotland', 'Wales'],
  NL: ['Holland'],
  TR: ['Turkey'],
  CH: ['Schweiz', 'Suisse'],
  DE: ['Deutschland'],
};

/** The countries that have a gift list of their own. */
export const markets = (): Account['giftSettings']['availableMarkets'] =>
  NAMES.split(',').map((entry) => {
    const [code = '', ...name] = entry.trim().split(' ');
    const searchTerms = SEARCH_TERMS[code];
    return { code, name: name.join(' '), ...(searchTerms && { searchTerms }) };
  });
