export type TikTokRegion = { code: string; label: string; searchTerms?: string[] };

const region = (code: string, label: string): TikTokRegion => ({ code, label });

/** The countries whose gifts a streamer can choose, in the order in which they are offered. */
export const TIKTOK_REGIONS: readonly TikTokRegion[] = [
  region('us', 'United States'),
  region('uk', 'United Kingdom'),
  region('de', 'Germany'),
  region('ro', 'Romania'),
  region('es', 'Spain'),
  region('be', 'Belgium'),
  region('fr', 'France'),
  region('ca', 'Canada'),
  region('jp', 'Japan'),
  region('br', 'Brazil'),
  region('mx', 'Mexico'),
  region('co', 'Colombia'),
  region('ar', 'Argentina'),
  region('cl', 'Chile'),
  region('au', 'Australia'),
  region('kr', 'South Korea'),
  region('pe', 'Peru'),
  region('pl', 'Poland'),
  region('sg', 'Singapore'),
  region('it', 'Italy'),
  region('id', 'Indonesia'),
  region('th', 'Thailand'),
  region('sa', 'Saudi Arabia'),
  region('il', 'Israel'),
  region('nl', 'Netherlands'),
  region('ie', 'Ireland'),
  region('pt', 'Portugal'),
  region('gr', 'Greece'),
  region('at', 'Austria'),
  region('ch', 'Switzerland'),
  region('hu', 'Hungary'),
  region('sk', 'Slovakia'),
  region('dk', 'Denmark'),
  region('no', 'Norway'),
  region('se', 'Sweden'),
  region('nz', 'New Zealand'),
  region('jm', 'Jamaica'),
  region('tr', 'Turkey'),
  region('ua', 'Ukraine'),
  region('by', 'Belarus'),
  // A market of several countries goes by the code of one of them.
  region('ng', 'Africa'),
  region('cd', 'DR Congo'),
  region('ge', 'Central Asia & Caucasus'),
  region('kz', 'Kazakhstan'),
  region('az', 'Azerbaijan'),
  region('kg', 'Kyrgyzstan'),
  region('my', 'Malaysia'),
  region('ph', 'Philippines'),
  region('vn', 'Vietnam'),
  region('np', 'Nepal'),
];

/** The service may know countries that the list doesn't have yet. */
export const isTikTokRegion = (value: unknown): value is string =>
  typeof value === 'string' && /^[a-z]{2}$/.test(value);
