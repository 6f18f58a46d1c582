/*
 * Draws one gift as a row: picture, name, price, what it sets off and, if wanted, a button to swap
 * it. What it sets off comes either as a ready text or as a list of drives. From a list, the first
 * drive is written out and the others go into the shared tip, which the row opens and closes but
 * doesn't render.
 */
import { CoinIcon } from '#launcher/kit/art/glyphs.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { FOLD_ITEM } from '#launcher/kit/fold/use-fold.ts';
import { formatNumber } from '#launcher/kit/format.ts';
import type { PopIconName } from '#launcher/kit/icons/popup-icons.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { getLocale, tCount, useT, useTGift } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './gift-row.module.css';
import type { AlsoTip } from './use-also-tip.tsx';

/** One thing that a gift sets off. */
export interface GiftDrive {
  /**
   * Serves as the React key in the tip, so it has to be unique among the drives of one gift.
   */
  id: string;
  kind: 'game' | 'sound' | 'jumpscare' | 'webhook';
  gameId?: string;
  /** The game's picture. */
  art: string | null;
  where: string;
  what: string;
}

export interface GiftRowRecord {
  key: string;
  name: string;
  imageUrl?: string | null;
  coinValue: number;
  drives: readonly GiftDrive[];
  /** Takes the place of `drives` where somebody has put it into words. */
  drivesText: string | null;
}

/**
 * A game gets its icon here only if it has no picture; see `DriveMark`.
 */
const DRIVE_ICON: Record<GiftDrive['kind'], PopIconName> = {
  game: 'play',
  sound: 'note',
  webhook: 'hook',
  jumpscare: 'scare',
};

export const DriveMark = ({ drive: { kind, art } }: { drive: GiftDrive }) =>
  kind === 'game' && art ? (
    <img className={styles.driveArt} src={art} alt="" draggable={false} />
  ) : (
    <PopIcon name={DRIVE_ICON[kind] ?? 'scare'} className={styles.driveIcon} />
  );

/**
 * A text wins over the list, and with neither there is no second line at all.
 */
function Drives({ row, tip }: { row: GiftRowRecord; tip: AlsoTip }) {
  const t = useT();
  const { drives, drivesText, name } = row;
  if (drivesText)
    return (
      <small>
        <span className="ellipsis">
          {t('Drives')} {drivesText}
        </span>
      </small>
    );
  // Three drives give the first one in full and a "+2" button; a single drive gives no button.
  const [first, ...others] = drives;
  if (!first) return null;
  // The button's label spells out the others, since "+2" alone would tell a screen reader nothing.
  // Focus opens the tip just as the pointer does, for those who use the keyboard.
  const list = others.map(({ where, what }) => `${where}, ${what}`).join('; ');
  return (
    <small>
      <DriveMark drive={first} />
      <span className="ellipsis">
        {first.where} → {first.what}
      </span>
      {others.length > 0 && (
        <button
          type="button"
          className={styles.more}
          aria-label={t('Also drives {count} more: {list}', { count: others.length, list })}
          onPointerEnter={({ currentTarget }) => tip.show(currentTarget, name, others)}
          onPointerLeave={tip.hide}
          onFocus={({ currentTarget }) => tip.show(currentTarget, name, others)}
          onBlur={tip.hide}
        >
          +{others.length}
        </button>
      )}
    </small>
  );
}

interface Props {
  row: GiftRowRecord;
  tip: AlsoTip;
  paused?: boolean;
  /**
   * The button appears only if this is given and the gift sets something off, be it in `drives` or
   * in `drivesText`.
   */
  onSwap?: (row: GiftRowRecord) => void;
}

/** A gift with its price and what it sets off. */
export function GiftRow({ row, tip, paused, onSwap }: Props) {
  const t = useT();
  const tGift = useTGift();
  const { name, imageUrl, coinValue, drives, drivesText } = row;
  return (
    <li className={cx(styles.row, paused && styles.paused)} data-gift-row {...FOLD_ITEM}>
      <span className={styles.picture}>
        {imageUrl ? <img src={imageUrl} alt="" draggable={false} /> : <PopIcon name="gift" />}
      </span>
      <div>
        <b>
          {tGift(name)}
          <span className={styles.coins}>
            <CoinIcon />
            {tCount(coinValue, '{count} coin', '{count} coins', {
              count: formatNumber(getLocale(), coinValue),
            })}
          </span>
        </b>
        <Drives row={row} tip={tip} />
      </div>
      {onSwap && (drives.length > 0 || drivesText) && (
        <Button size="small" icon={<PopIcon name="swap" />} onClick={() => onSwap(row)}>
          {t('Swap gift')}
        </Button>
      )}
    </li>
  );
}
