/*
 * Draws the buttons of a gift grid. Tile is the common frame with picture, name, badge and check
 * mark; AnyGiftTile and GiftTile fill it, and a picker may fill it in its own way. No tile keeps
 * state: whether it is chosen comes from outside, and a press is only reported. GiftTile is
 * memoised, so its owner should pass an onPress that stays the same between renders.
 */
import type { ReactNode } from 'react';
import { memo } from 'react';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT, useTGift } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { GiftArt } from './gift-art.tsx';
import styles from './gift-tile.module.css';
import { Unit } from './price.tsx';

interface TileProps {
  id: string;
  art: ReactNode;
  name: string;
  title?: string;
  /** A word on the picture. */
  badge?: string;
  selected: boolean;
  /**
   * Adds a class but doesn't disable the button, so such a gift can still be chosen.
   */
  unavailable?: boolean;
  onPress: () => void;
  /** The lines below the name. */
  children: ReactNode;
}

export const CheckBadge = () => (
  <span className={styles.check}>
    <Glyph drawing={shapes.check} size={12} strokeWidth={3.4} />
  </span>
);

/** The frame of every tile in a gift grid. */
export function Tile(props: TileProps) {
  const { id, art, name, title, badge, selected, unavailable, onPress, children } = props;
  // singlePress keeps a double-click from pressing twice, which would undo the choice in a picker
  // that toggles. The picture is hidden from screen readers, as the name beside it says the same.
  return (
    <button
      type="button"
      className={cx(styles.tile, unavailable && styles.unavailable)}
      data-item={id}
      aria-pressed={selected}
      title={title}
      onClick={singlePress(onPress)}
    >
      <span className={styles.art} aria-hidden>
        {art}
      </span>
      <span className={styles.words}>
        <strong>{name}</strong>
        {children}
      </span>
      {badge && <em className={styles.badge}>{badge}</em>}
      {selected && <CheckBadge />}
    </button>
  );
}

export function AnyGiftTile({ selected, onPress }: Pick<TileProps, 'selected' | 'onPress'>) {
  const t = useT();
  const art = <Glyph drawing={shapes.gift} className={styles.any} />;
  return (
    <Tile id="" art={art} name={t('Any gift')} selected={selected} onPress={onPress}>
      <small className={styles.tag}>{t('every gift')}</small>
    </Tile>
  );
}

export function TilePrice({ gift, platform }: { gift: Gift; platform: LivePlatform }) {
  // Groups the digits, so 1000 shows as 1,000 in English, unlike the tooltip's plain number.
  const format = useNumberFormat();
  return (
    <small className={styles.price}>
      <Unit platform={platform} />
      {format(gift.coinValue)}
    </small>
  );
}

/** A tooltip's price: always the plural, and the plain number. */
export const tooltipPrice = (count: number, platform: LivePlatform, t: Translate): string =>
  platform === 'youtube' ? t('{count} Jewels', { count }) : t('{count} coins', { count });

export interface GiftTileProps {
  gift: Gift;
  platform: LivePlatform;
  selected: boolean;
  /** Given, another rule has the gift: the words for the tooltip. */
  usedNote?: string;
  /**
   * Takes the id, so that one function can serve all tiles and the memo holds.
   */
  onPress: (giftId: string) => void;
}

export const GiftTile = memo(function GiftTile({
  gift,
  platform,
  selected,
  usedNote,
  onPress,
}: GiftTileProps) {
  const t = useT();
  const name = useTGift()(gift.name);
  const unavailable = gift.availability === 'unavailable';
  // Facts that don't apply are undefined or false and drop out before joining. An available gift
  // of 5 coins without another use gives just its name and "5 coins".
  const facts = [
    name,
    tooltipPrice(gift.coinValue, platform, t),
    usedNote,
    unavailable && t('Unavailable in your country'),
  ];
  // On the chosen tile the "In use" badge gives way to the check mark, while the tooltip keeps the
  // note. A warning replaces the price of an unavailable gift, whose price is then found only in
  // the tooltip.
  return (
    <Tile
      id={gift.id}
      art={<GiftArt url={gift.iconUrl} />}
      name={name}
      title={facts.filter(Boolean).join(' · ')}
      badge={usedNote && !selected ? t('In use') : undefined}
      selected={selected}
      unavailable={unavailable}
      onPress={() => onPress(gift.id)}
    >
      {unavailable ? (
        <small className={styles.warning}>{t('Unavailable')}</small>
      ) : (
        <TilePrice gift={gift} platform={platform} />
      )}
    </Tile>
  );
});
