/*
 * Draws a search box, a button for any gift, and a tile for each gift found. `useGiftSearch`
 * narrows the platform's catalogue, `GiftTiles` lays out the result, and `GiftCard` draws one gift
 * and reports its id when pressed. The choice is held by the caller, and null is a full choice
 * there, not a missing one.
 */
import { memo } from 'react';
import { useGifts } from '#launcher/data/mappings.ts';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { useT, useTGift } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { GiftArt } from '../gifts/gift-art.tsx';
import frame from '../gifts/gift-picker.module.css';
import { useGiftSearch } from '../gifts/gift-search.ts';
import type { GiftTileProps } from '../gifts/gift-tile.tsx';
import { CheckBadge, Tile, tooltipPrice } from '../gifts/gift-tile.tsx';
import { GiftTiles } from '../gifts/gift-tiles.tsx';
import styles from './trigger-picker.module.css';

export interface GiftGridProps {
  platform: LivePlatform;
  /** Null: any gift. */
  giftId: string | null;
  /**
   * Null comes from the "Any Gift" button, and also from pressing the chosen gift again.
   */
  onSelect: (giftId: string | null) => void;
  /** Gifts of the owner's other rules: marked, but still selectable. */
  usedGiftIds?: ReadonlySet<string>;
  /**
   * Replaces the note in the tile's tooltip. The badge reads "In use" whatever is given here.
   */
  usedGiftLabel?: string;
  /** A change starts the paging over. */
  resetKey?: string;
}

/** The gift field of the trigger picker. Suspends until the catalogue is read. */
export function GiftGrid({
  platform,
  giftId,
  onSelect,
  usedGiftIds,
  usedGiftLabel,
  resetKey,
}: GiftGridProps) {
  const t = useT();
  // `field` is spread onto the search box, while `query` joins the reset key below, so a new
  // search starts the paging over just as a new platform does.
  const { field, query, found } = useGiftSearch(useGifts(platform).data, platform, giftId);
  // With "rose" chosen, pressing "rose" sends null and pressing "lily" sends "lily". `GiftCard` is
  // memoised, so its handler has to keep its identity between renders; a plain arrow function
  // would redraw every tile with the grid.
  const press = useStableCallback((id: string) => onSelect(id === giftId ? null : id));
  const usedNote = usedGiftLabel ?? t('Already mapped');
  return (
    <div className={frame.picker}>
      <SearchInput label={t('Gift')} placeholder={t('Search gifts…')} {...field} />
      <button
        type="button"
        className={styles.any}
        aria-pressed={giftId === null}
        onClick={() => onSelect(null)}
      >
        <span className={styles.emoji} aria-hidden>
          🎁
        </span>
        <strong>{t('Any Gift')}</strong>
        <small className="ellipsis">{t('Trigger on any gift received')}</small>
        {giftId === null && <CheckBadge />}
      </button>
      <hr className={styles.divider} />
      <GiftTiles
        label={t('Gifts')}
        gifts={found}
        chosenId={giftId}
        resetKey={[resetKey, platform, query].join('|')}
        emptyText={t('No gifts match your search.')}
        renderTile={(gift) => (
          <GiftCard
            key={gift.id}
            gift={gift}
            platform={platform}
            selected={gift.id === giftId}
            usedNote={usedGiftIds?.has(gift.id) ? usedNote : undefined}
            onPress={press}
          />
        )}
      />
    </div>
  );
}

/**
 * The grid passes `selected` and `usedNote` as plain values rather than the chosen id and the set.
 * A new choice therefore alters these props on just the tile that lost it and the one that gained
 * it.
 */
const GiftCard = memo(function GiftCard({ gift, platform, selected, usedNote, onPress }: GiftTileProps) {
  const t = useT();
  const format = useNumberFormat();
  const name = useTGift()(gift.name);
  const unavailable = gift.availability === 'unavailable';
  // A value of 0 counts as no known price: it is left out of both the tooltip and the line under
  // the name.
  const hasValue = gift.coinValue > 0;
  // Empty parts are filtered out before joining, so no stray separator appears. A used gift that
  // is also selected loses its badge but keeps the note in its tooltip.
  return (
    <Tile
      id={gift.id}
      art={<GiftArt url={gift.iconUrl} fallback="🎁" />}
      name={name}
      title={[name, hasValue && tooltipPrice(gift.coinValue, platform, t), usedNote]
        .filter(Boolean)
        .join(' · ')}
      badge={usedNote && !selected ? t('In use') : undefined}
      selected={selected}
      unavailable={unavailable}
      onPress={() => onPress(gift.id)}
    >
      {unavailable && <span className={styles.unavailable}>{t('Unavailable in your country')}</span>}
      {hasValue && <small>{`${platform === 'youtube' ? '💎' : '🪙'} ${format(gift.coinValue)}`}</small>}
    </Tile>
  );
});
