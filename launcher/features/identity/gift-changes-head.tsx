/*
 * Builds the head of the gift change sheet: a fan of pictures, a title that counts both groups and
 * a line that names the streamer's market. The pictures come from the returned gifts alone;
 * without any, a paused gift icon and the calm look take their place. The market is read from the
 * account query, so its line starts out general and gains the country once the settings are there.
 */
import { useQuery } from '@tanstack/react-query';
import { authOpts } from '#launcher/data/account.ts';
import { giftMarketFlagUrl } from '#launcher/kit/art/flags.ts';
import { RegionFlag } from '#launcher/kit/art/region-flag.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount, useLocale, useT } from '#launcher/kit/text.ts';
import type { GiftChange } from '#shared/account/account.ts';
import { countryName } from './country-name.ts';
import styles from './gift-changes.module.css';

/** The first three; the dearest of three stands in the middle. */
function fanOrder(gifts: readonly GiftChange[]): GiftChange[] {
  const fan = gifts.slice(0, 3);
  // Values of 5, 100 and 20 sort to 100, 20, 5 and come out as 20, 100, 5. With fewer than three
  // gifts one of the names is undefined, and the slice is returned in the order it came. toSorted
  // makes a copy, so that order is still intact.
  const [first, second, third] = fan.toSorted((a, b) => b.coinValue - a.coinValue);
  return first && second && third ? [second, first, third] : fan;
}

function Fan({ gifts }: { gifts: readonly GiftChange[] }) {
  if (!gifts.length)
    return (
      <span className={styles.fan}>
        <span>
          <PopIcon name="gift" />
          <i data-paused>
            <PopIcon name="pause" />
          </i>
        </span>
      </span>
    );
  // The check mark goes to place 1, which is the middle of three and the second of two. For a
  // single gift, Math.min(1, 0) moves it to place 0, as otherwise no picture would carry it.
  return (
    <span className={styles.fan}>
      {fanOrder(gifts).map(({ platformGiftId, imageUrl }, place) => (
        <span key={platformGiftId}>
          {imageUrl ? <img src={imageUrl} alt="" draggable={false} /> : <PopIcon name="gift" />}
          {place === Math.min(1, gifts.length - 1) && (
            <i>
              <PopIcon name="check" />
            </i>
          )}
        </span>
      ))}
    </span>
  );
}

/**
 * A group that stands alone gets a full sentence, and two groups are joined by a comma: 2 back and
 * 1 paused give "2 gifts are back, 1 is paused".
 */
function titleOf(back: number, paused: number, t: Translate): string {
  if (!back) return t('TikTok paused {count} of your gifts', { count: paused });
  if (!paused) return tCount(back, '{count} gift is back on TikTok', '{count} gifts are back on TikTok');
  return `${tCount(back, '{count} gift is back', '{count} gifts are back')}, ${tCount(paused, '{count} is paused', '{count} are paused')}`;
}

function UpdatedLine() {
  const t = useT();
  const locale = useLocale();
  const settings = useQuery(authOpts.me).data?.giftSettings;
  const code = settings?.marketCode;
  // Covers both an account that hasn't loaded yet and one without a market.
  if (!code) return t('TikTok updated its gift list.');
  // A code that isn't among the available markets is shown in capitals. countryName knows no such
  // label and hands it back unchanged.
  const name = settings.availableMarkets.find((market) => market.code === code)?.name ?? code.toUpperCase();
  const country = (
    <b>
      {giftMarketFlagUrl(code) && <RegionFlag code={code} />} {countryName(name, locale)}
    </b>
  );
  return rich(t('TikTok updated its gift list for {country}.'), { country });
}

interface Props {
  added: readonly GiftChange[];
  removed: readonly GiftChange[];
  onClose: () => void;
}

export function GiftChangesHead({ added, removed, onClose }: Props) {
  const t = useT();
  return (
    <SheetHeader
      variant={added.length ? 'welcome' : 'calm'}
      lead={<Fan gifts={added} />}
      title={titleOf(added.length, removed.length, t)}
      lede={
        <>
          <UpdatedLine />
          <br />
          {added.length
            ? t('Nothing in your setup was deleted.')
            : t('Your events are kept and work again if a gift comes back.')}
        </>
      }
      onClose={onClose}
    />
  );
}
