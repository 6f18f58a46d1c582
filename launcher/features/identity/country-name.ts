import type { Locale } from '#launcher/kit/text.ts';
import { t } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { TIKTOK_REGIONS } from '#shared/live/tiktok-regions.ts';
import { regionalTag } from '#shared/locales.ts';
import { shownCode } from './tiktok-regions.ts';

/** The continent's code in UN M49. */
const AFRICA = '002';

/** A market's English name in the streamer's language. One that only the service knows keeps its name. */
export function countryName(name: string, locale: Locale): string {
  const code = TIKTOK_REGIONS.find(({ label }) => label === name)?.code;
  if (!code || locale === 'en') return name;
  // These two markets go by the code of one of their countries.
  if (code === 'ge') return t('Central Asia & Caucasus');
  const area = code === 'ng' ? AFRICA : shownCode(code);
  return new Intl.DisplayNames(regionalTag(locale), { type: 'region' }).of(area) ?? name;
}

/** The region is still found by its English name. */
export function localizedRegion(region: TikTokRegion, locale: Locale): TikTokRegion {
  const { label, searchTerms = [] } = region;
  return { ...region, label: countryName(label, locale), searchTerms: [label, ...searchTerms] };
}
