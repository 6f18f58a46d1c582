/*
 * Builds the top of the settings page: the streamer's account, the country picker where it
 * applies, a preview of the gifts and a wall of game posters. Hero works out whether a country can
 * be chosen at all and which one is, and its children receive the result. Gifts, regions and games
 * come in as props; only the saved region code and the feature flag are read here.
 */
import { useFeatureFlag } from '#launcher/data/feature-flags.ts';
import { useTikTokRegion } from '#launcher/data/gift-region.ts';
import { platformLabel } from '#launcher/data/live.ts';
import { GiftArt } from '#launcher/features/pickers/gifts/gift-art.tsx';
import { CoinIcon } from '#launcher/kit/art/glyphs.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { useT, useTGift } from '#launcher/kit/text.ts';
import type { CatalogGame, Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { SettingsIcon } from '../icons.ts';
import { Country } from './country.tsx';
import styles from './hero.module.css';
import { Identity } from './identity.tsx';
import { PosterWall } from './poster-wall.tsx';

/**
 * Limits how many pills are rendered: of 200 gifts, the first 16 are drawn.
 */
const MAX_PILLS = 16;

interface Props {
  platform: LivePlatform;
  handle: string | null;
  regions: readonly TikTokRegion[];
  gifts: readonly Gift[];
  games: readonly CatalogGame[];
}

/** Who the gifts come from, and which gift list they use. */
export function Hero({ platform, handle, regions, gifts, games }: Props) {
  const t = useT();
  const isRegional = useFeatureFlag('gifts.regional-catalog');
  // All three must hold: the platform lets the region be overridden, the feature is switched on,
  // and there is at least one region to pick from.
  const hasCountry = LIVE_CAPABILITIES[platform].regionOverride && isRegional && regions.length > 0;
  // Called on every render, as hooks must be, with `hasCountry` as its argument instead of a
  // condition around it.
  const code = useTikTokRegion(hasCountry);
  // Also undefined when the saved code isn't among `regions`; the picker then looks as if nothing
  // were chosen.
  const country = hasCountry ? regions.find((region) => region.code === code) : undefined;
  // Not read yet is no "nothing chosen".
  const isUnread = hasCountry && code === undefined;
  // YouTube gets another heading, its own name in place of a gift list, and pills without coin
  // values.
  const isYouTube = platform === 'youtube';

  // While the country is unread, the text beside the heading comes out as `false`, which React
  // renders as nothing, so no list is named too early.
  return (
    <section className={styles.hero} aria-label={platformLabel(platform)}>
      <div className={styles.facts} data-country={hasCountry || undefined}>
        <Identity platform={platform} handle={handle} />
        {hasCountry && <Country chosen={country} isUnread={isUnread} regions={regions} />}
        <div className={styles.gifts}>
          <p className="ellipsis">
            <b>{isYouTube ? t('Gifts that fire events') : t('Gift names & coins')}</b>{' '}
            {isYouTube ? platformLabel(platform) : (country?.label ?? (!isUnread && t('Standard gift list')))}
          </p>
          <GiftPills gifts={gifts} showCoins={!isYouTube} />
        </div>
      </div>
      {games.length > 0 && <PosterWall games={games} />}
    </section>
  );
}

/** Pills that don't fit wrap out of sight. */
function GiftPills({ gifts, showCoins }: { gifts: readonly Gift[]; showCoins: boolean }) {
  const tGift = useTGift();
  // Writes coin values in the interface's number format; gift names go through `tGift` and not
  // through `t`.
  const format = useNumberFormat();
  return (
    <ul className={styles.pills}>
      {gifts.slice(0, MAX_PILLS).map(({ id, name, iconUrl, coinValue }) => (
        <li key={id}>
          <GiftArt url={iconUrl} size={22} fallback={<SettingsIcon name="spark" />} />
          {tGift(name)}
          {showCoins && (
            <small>
              <CoinIcon />
              {format(coinValue)}
            </small>
          )}
        </li>
      ))}
    </ul>
  );
}
