/*
 * Offers a platform's gifts in a grid fitted to the measured size of its box. useGiftSearch gives
 * the offered and the found gifts; the band then narrows the found ones, or, with no query and no
 * band, the chosen gift moves to the front. The box element is held in state, so the grid is
 * fitted only once it exists and has a size. The choice itself belongs to the owner, who gets a
 * gift id, or null for any gift.
 */
import { memo, useMemo, useState } from 'react';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { tCount, useT, useTGift } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { useBandOptions } from './band-options.ts';
import { GiftArt } from './gift-art.tsx';
import styles from './gift-picker.module.css';
import { SortNote } from './gift-picker.tsx';
import type { PriceBand } from './gift-search.ts';
import { giftsInBand, useGiftSearch } from './gift-search.ts';
import type { GiftTileProps } from './gift-tile.tsx';
import { AnyGiftTile, Tile, TilePrice } from './gift-tile.tsx';
import { GiftTiles } from './gift-tiles.tsx';

/**
 * Columns and rows are counted by this size. The tiles then stretch over what is left, and where
 * the minimum of columns applies they may be narrower.
 */
const TILE = { width: 118, height: 82 };
/**
 * The sums below reckon with this gap in both directions, so the grid's styles need the same one.
 */
const GAP = 6;
const FOOT = 26;
const MIN_COLUMNS = 3;

/** Whole rows and columns in a box, with room left for the foot line; null while it has no size. */
function fitGrid(width: number, height: number) {
  const room = height - FOOT;
  if (width <= 0 || room <= 0) return null;
  // n tiles have n - 1 gaps, so one gap is added before dividing. A width of 500 gives floor(506 /
  // 124) = 4 columns; 200 gives 1, raised to 3.
  const columns = Math.max(MIN_COLUMNS, Math.floor((width + GAP) / (TILE.width + GAP)));
  // A box 300 high leaves a room of 274, and floor(280 / 88) = 3 rows.
  const rows = Math.max(1, Math.floor((room + GAP) / (TILE.height + GAP)));
  // Rounded down so that the rows never exceed the room: (274 - 12) / 3 gives 87, and the grid is
  // 3 * 87 + 12 = 273 high.
  const rowHeight = Math.floor((room - (rows - 1) * GAP) / rows);
  return {
    places: columns * rows,
    style: {
      gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
      gridAutoRows: rowHeight,
      height: rows * rowHeight + (rows - 1) * GAP,
    },
  };
}

interface Props {
  gifts: readonly Gift[];
  platform: LivePlatform;
  /** Null: any gift. */
  value: string | null;
  onChange: (giftId: string | null) => void;
}

/** The gift picker of a narrow column: whole rows only, and "Any gift" and the chosen one lead until a filter is set. */
export function FittedGiftPicker({ gifts, platform, value, onChange }: Props) {
  const t = useT();
  const tGift = useTGift();
  const [band, setBand] = useState<PriceBand>('all');
  const { field, query, offered, found } = useGiftSearch(gifts, platform, value);
  // Counted from the offered gifts, so the numbers stay put while a search narrows the grid.
  const bands = useBandOptions(offered, platform);
  // Undefined for any gift and also for an id that isn't offered; the label below tells the two
  // apart by value.
  const chosen = offered.find(({ id }) => id === value);
  // A rule may outlive its gift.
  const unnamed = value === null ? t('Any gift') : t('Unavailable');
  const selected = t('Selected: {name}', { name: chosen ? tGift(chosen.name) : unnamed });
  // The query is trimmed, so typing only blanks keeps the leading tiles.
  const isPinned = !query && band === 'all';
  // The chosen gift is taken out of the rest, or it would be listed twice under one key. Comparing
  // objects works because both come from the same offered list.
  const listed = useMemo(
    () =>
      isPinned && chosen ? [chosen, ...found.filter((gift) => gift !== chosen)] : giftsInBand(found, band),
    [isPinned, chosen, found, band],
  );
  // A new onChange at each render would otherwise defeat the memo of PricedTile.
  const press = useStableCallback(onChange);

  // State instead of a ref object: setting it renders again, and useBoxSize then gets the element.
  const [box, setBox] = useState<HTMLElement | null>(null);
  const { width, height } = useBoxSize(box);
  const fit = fitGrid(width, height);
  // The "Any gift" tile takes a place too: of 12 places, 11 gifts fill the rest and a 12th
  // overflows.
  const overflows = fit !== null && listed.length + Number(isPinned) > fit.places;

  return (
    <div className={styles.picker}>
      <p className={styles.heading}>
        {t('Which gift?')}
        <small className="ellipsis" title={selected}>
          {selected}
        </small>
      </p>
      <SearchInput
        label={t('Search gifts')}
        placeholder={tCount(offered.length, 'Search {count} gift', 'Search {count} gifts')}
        {...field}
      />
      <Segmented
        label={t('Price')}
        size="small"
        options={bands.map((option) => (option.value === 'all' ? { ...option, count: undefined } : option))}
        value={band}
        onChange={setBand}
      />
      <div ref={setBox} className={styles.fitted}>
        <GiftTiles
          label={t('Which gift?')}
          gifts={listed}
          chosenId={value}
          resetKey={`${query}|${band}`}
          style={fit?.style}
          lead={isPinned && <AnyGiftTile selected={value === null} onPress={() => onChange(null)} />}
          emptyText={isPinned ? undefined : t('No gifts found')}
          renderTile={(gift) => (
            <PricedTile
              key={gift.id}
              gift={gift}
              platform={platform}
              selected={gift.id === value}
              onPress={press}
            />
          )}
        />
        {listed.length > 0 && (
          <SortNote>
            {t('Cheapest first')}
            {overflows && (
              <>
                {' · '}
                <b>{t('scroll for all {count}', { count: offered.length })}</b>
              </>
            )}
          </SortNote>
        )}
      </div>
    </div>
  );
}

/** Keeps its price also when the gift is unavailable. */
const PricedTile = memo(function PricedTile({ gift, platform, selected, onPress }: GiftTileProps) {
  const t = useT();
  const name = useTGift()(gift.name);
  const unavailable = gift.availability === 'unavailable';
  return (
    <Tile
      id={gift.id}
      art={<GiftArt url={gift.iconUrl} />}
      name={name}
      title={unavailable ? t('{name} is unavailable in your country', { name }) : name}
      badge={unavailable ? t('Unavailable') : undefined}
      selected={selected}
      unavailable={unavailable}
      onPress={() => onPress(gift.id)}
    >
      <TilePrice gift={gift} platform={platform} />
    </Tile>
  );
});
