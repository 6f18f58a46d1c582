/*
 * Lists the banner's cards in order, lets the streamer reorder them by drag or key, and marks
 * where each banner page begins. CardsPanel draws the frame, the empty state and the note on
 * hidden cards, and passes the rest of its props straight to CardList. CardList joins three
 * things: the sorter, the page dividers worked out from the shown cards, and the count of rows
 * below the lower edge. Selection, patches and the new order leave through callbacks, so the cards
 * themselves are never changed here.
 */
import { memo, useId, useMemo, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { useSortable } from '#launcher/kit/lists/use-sortable.ts';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';
import { chunkBannerItems } from '#shared/banner/banner-sizes.ts';
import { cx } from '#shared/cx.ts';
import type { BannerEditorCard } from '../model/editor-cards.ts';
import type { BannerEditorModel } from '../model/use-banner-editor.ts';
import parts from '../parts.module.css';
import { BneIcon, Scope } from '../parts.tsx';
import { CardRow } from './card-row.tsx';
import styles from './cards.module.css';
import { useRowsBelow } from './use-rows-below.ts';

/**
 * Milliseconds passed to onReorder for a move made by key. Any other move passes 0.
 */
const KEY_MOVE_DEBOUNCE_MS = 700;

interface ListProps {
  cards: readonly BannerEditorCard[];
  /** Null for the carousel, which has no pages. */
  perPage: number | null;
  selectedId: string | undefined;
  readOnly: boolean;
  onSelect: (id: string) => void;
  onPatch: BannerEditorModel['patchCard'];
  onReorder: BannerEditorModel['reorderCards'];
}

/** Each page's number and size, by the id of its first card. Hidden cards don't count. */
function pageStarts(cards: readonly BannerEditorCard[], perPage: number | null) {
  // Hidden cards stay in the list but fill no place on a page, so a divider stands above the first
  // shown card of its page.
  const shown = cards.filter(({ showOnBanner }) => showOnBanner);
  // Null gives an empty map and so no dividers. If the shown cards A, C and D split into [A, C]
  // and [D], the map holds A with page 1 and count 2, and D with page 2 and count 1.
  const pages = perPage === null ? [] : chunkBannerItems(shown, perPage);
  return new Map(pages.map((page, index) => [page[0]?.id, { page: index + 1, count: page.length }]));
}

function CardList({ cards, perPage, selectedId, readOnly, onSelect, onPatch, onReorder }: ListProps) {
  const t = useT();
  const gripHelpId = useId();
  const reducedMotion = useReducedMotion();
  // Held in state and not in a ref, because useRowsBelow needs another render once the element
  // exists in order to attach its observer and scroll listener.
  const [list, setList] = useState<HTMLElement | null>(null);
  const rowsBelow = useRowsBelow(list);
  const { handlers, announcement } = useSortable({
    ids: useMemo(() => cards.map(({ id }) => id), [cards]),
    onMove: ({ ids, by }) => onReorder(ids, by === 'key' ? KEY_MOVE_DEBOUNCE_MS : 0),
    // The empty string covers an id that cards doesn't contain.
    nameOf: (id) => cards.find((card) => card.id === id)?.eventLabel ?? '',
    // Gives the sorter the first and last index of the cards that share this card's platform. With
    // platforms A, A, B, B, B, index 3 gives [2, 4]. This relies on the cards of one platform
    // standing together: in a mixed list the range would take in other platforms' cards as well.
    rangeOf(index) {
      const isInBlock = ({ platform }: BannerEditorCard) => platform === cards[index]?.platform;
      return [cards.findIndex(isInBlock), cards.findLastIndex(isInBlock)];
    },
    drop: 'beside',
    threshold: 5,
    disabled: readOnly,
  });
  const starts = pageStarts(cards, perPage);

  // The help text sits outside the list and is hidden, yet aria-describedby can still read it from
  // there. The button for more rows scrolls by 70% of the visible height, so a list 500 px high
  // moves 350 px and the last rows seen stay in view for orientation.
  return (
    <div className={styles.frame}>
      <ul
        ref={setList}
        className={cx(parts.scroller, styles.list)}
        aria-label={t('Cards in banner order')}
        data-more={rowsBelow > 0 || undefined}
      >
        {cards.flatMap((card) => {
          // Undefined for a card that doesn't open a page, hidden cards included, and React then
          // renders nothing in the divider's place.
          const start = starts.get(card.id);
          // The divider is a list item of its own without the sortable attributes, so it can't be
          // dragged and the count of rows below passes over it.
          return [
            start && (
              <li key={`page ${start.page}`} className={styles.divider} aria-hidden>
                <b>{t('Page {page}', { page: start.page })}</b> ·{' '}
                {tCount(start.count, '{count} card', '{count} cards')}
              </li>
            ),
            <CardRow
              key={card.id}
              isSelected={card.id === selectedId}
              sort={handlers}
              {...{ card, readOnly, gripHelpId, onSelect, onPatch }}
            />,
          ];
        })}
      </ul>
      <p id={gripHelpId} hidden>
        {t('Use the up and down arrow keys to move this card.')}
      </p>
      <p className="visually-hidden" aria-live="polite">
        {announcement}
      </p>
      {list && rowsBelow > 0 && (
        <button
          type="button"
          className={styles.more}
          onClick={() =>
            list.scrollBy({ top: 0.7 * list.clientHeight, behavior: reducedMotion ? 'instant' : 'smooth' })
          }
          data-repeated
        >
          {t('{count} more', { count: rowsBelow })}
          <BneIcon name="down" size={14} />
        </button>
      )}
    </div>
  );
}

/**
 * Extends ListProps so that whatever CardsPanel doesn't name itself can be spread onto CardList.
 */
interface Props extends ListProps {
  gameName: string;
  /** Under a tab, which shows the name and the count. */
  isNarrow: boolean;
  /**
   * Should keep its identity between renders, as the other callbacks should, since memo compares
   * props by reference.
   */
  onAddGiftEvent: () => void;
}

/** Memoised: a change of the look leaves the list alone. */
export const CardsPanel = memo(function CardsPanel({ gameName, isNarrow, onAddGiftEvent, ...list }: Props) {
  const t = useT();
  // Read from the rest object and not pulled out of the parameters, so that the spread onto
  // CardList still carries it.
  const { cards } = list;
  // The empty state depends on the whole list, so a banner whose cards are all hidden still shows
  // its rows, along with the footer that explains them. An empty list has no footer, as some() is
  // false there.
  return (
    <section className={cx(parts.panel, styles.cards)} aria-label={t('Cards')}>
      <header>
        {!isNarrow && (
          <h2>
            {t('Cards')} <span>{cards.length}</span>
          </h2>
        )}
        <Scope icon="game" text={t('Just for {game}', { game: gameName })} />
      </header>
      {cards.length > 0 ? (
        <>
          <p className={styles.lede}>
            {isNarrow
              ? t('Drag to reorder. Click a card to edit.')
              : t('Same order as your gift events. Drag to change both. Click a card to edit.')}
          </p>
          <CardList {...list} />
        </>
      ) : (
        <div className={styles.empty}>
          <EmptyState
            icon={<BneIcon name="cards" />}
            title={t('Nothing on your banner yet')}
            action={
              <Button look="primary" icon={<BneIcon name="plus" />} onClick={onAddGiftEvent}>
                {t('Add a gift event')}
              </Button>
            }
          >
            {t("Gift, follower and likes events show here. Chat commands don't.")}
          </EmptyState>
        </div>
      )}
      {cards.some(({ showOnBanner }) => !showOnBanner) && (
        <footer>
          <SmallPrint icon={<BneIcon name="eyeoff" size={15} />}>
            {t('Hidden cards keep their place, so showing one again never shuffles your banner.')}
          </SmallPrint>
        </footer>
      )}
    </section>
  );
});
