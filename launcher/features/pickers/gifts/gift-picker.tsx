/*
 * Lets the user choose one gift of a platform, or any gift, from a searchable grid. The catalogue
 * passes through useGiftSearch, then the band, then the sort, and GiftTiles draws the result
 * behind the "Any gift" tile. Band and sort are kept here, while the choice belongs to the owner
 * and changes only through onChange. The grid's resetKey is built from query, band and sort, so it
 * changes with each of them.
 */
import type { ReactNode, Ref } from 'react';
import { useMemo, useState } from 'react';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import type { Reveal } from '#launcher/kit/lists/use-choice-list.ts';
import { useLocale, useT, useTGift } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { useBandOptions } from './band-options.ts';
import styles from './gift-picker.module.css';
import type { PriceBand } from './gift-search.ts';
import { giftsInBand, useGiftSearch } from './gift-search.ts';
import { AnyGiftTile, GiftTile } from './gift-tile.tsx';
import { GiftTiles } from './gift-tiles.tsx';
import type { GiftSort } from './sort-menu.tsx';
import { SortMenu, sortGifts } from './sort-menu.tsx';

interface Props {
  /** The catalogue; the picker keeps what is on sale on the platform. */
  gifts: readonly Gift[];
  /**
   * Gifts that name no platform count as TikTok ones.
   */
  platform: LivePlatform;
  /** Null: any gift. Undefined: nothing is chosen yet. */
  value: string | null | undefined;
  onChange: (giftId: string | null) => void;
  /** Gifts of other rules, with what they set off there. */
  usedGifts?: ReadonlyMap<string, string | null>;
  /** Pressing the chosen gift again chooses any gift. */
  toggles?: boolean;
  /**
   * Without the menu the order stays cheapest first.
   */
  sortable?: boolean;
  reveal?: Reveal;
  /** Below the grid. */
  note?: ReactNode;
  searchRef?: Ref<HTMLInputElement>;
}

/**
 * Also the foot line of the fitted picker.
 */
export const SortNote = ({ children }: { children: ReactNode }) => (
  <p className={styles.note}>
    <Glyph drawing={shapes.sort} size={14} />
    <span className="two-lines">{children}</span>
  </p>
);

/** Search, price bands and a grid of gifts that fills the height it is given. */
export function GiftPicker(props: Props) {
  const { gifts, platform, value, onChange, usedGifts, toggles, sortable, reveal, note, searchRef } = props;
  const t = useT();
  const tGift = useTGift();
  const locale = useLocale();
  const format = useNumberFormat();
  const [band, setBand] = useState<PriceBand>('all');
  const [sort, setSort] = useState<GiftSort>('cheap');
  // Undefined is passed as null: in both cases there is no retired gift to keep on offer.
  const { field, query, offered, found } = useGiftSearch(gifts, platform, value ?? null);
  // Counted from the found gifts, so the chips follow the search but not the chosen band.
  const bands = useBandOptions(found, platform);
  const listed = useMemo(
    () => sortGifts(giftsInBand(found, band), sort, locale, tGift),
    [found, band, sort, locale, tGift],
  );
  // With toggles, a press on the chosen gift reports null, which means any gift and not "nothing
  // chosen". The stable wrapper spares the memoised tiles a new function whenever the value
  // changes.
  const press = useStableCallback((id: string) => onChange(toggles && id === value ? null : id));

  function usedNote(id: string): string | undefined {
    // A gift can be in the map with null as its event, so presence is tested first: null gives
    // "Already mapped", absence gives no note.
    if (!usedGifts?.has(id)) return undefined;
    const event = usedGifts.get(id);
    return event ? t('Already mapped to {event}', { event }) : t('Already mapped');
  }

  // "Any gift" is marked only for null, so an undefined value marks no tile. An empty catalogue
  // gets no "No gifts match" text, which would blame the search.
  return (
    <div className={styles.picker}>
      <div className={styles.tools}>
        <SearchInput
          ref={searchRef}
          label={t('Search gifts')}
          placeholder={t('Search {count} gifts', { count: format(offered.length) })}
          {...field}
        />
        <Chips label={t('Gift price')} options={bands} value={band} onChange={setBand} />
        {sortable && <SortMenu sort={sort} onChange={setSort} />}
      </div>
      <GiftTiles
        label={t('Gifts')}
        gifts={listed}
        chosenId={value ?? null}
        resetKey={[query, band, sort].join('|')}
        reveal={reveal}
        lead={<AnyGiftTile selected={value === null} onPress={() => onChange(null)} />}
        emptyText={gifts.length > 0 ? t('No gifts match your search.') : undefined}
        renderTile={(gift) => (
          <GiftTile
            key={gift.id}
            gift={gift}
            platform={platform}
            selected={gift.id === value}
            usedNote={usedNote(gift.id)}
            onPress={press}
          />
        )}
      />
      {note && <SortNote>{note}</SortNote>}
    </div>
  );
}
