/*
 * Renders the view that the board logic has computed, and reports back only the width it measures.
 * The header and the body are each chosen by their `kind`, and their callbacks are passed straight
 * to the controls. After layout is measured, either the owner learns that the board has crossed
 * the narrow limit or the cards are fitted to the space. The owner then passes the new width state
 * back in through `isNarrow`.
 */
import { useId } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import { TabList } from '#launcher/kit/tabs.tsx';
import { useT } from '#launcher/kit/text.ts';
import { fitCards } from '../fit/fit-board.ts';
import { useFitted } from '../fit/use-fitted.ts';
import { Fan } from '../parts/art.tsx';
import { OnlyMine, RangePager } from '../parts/controls.tsx';
import { NIcon } from '../parts/icons.ts';
import { LaneState } from '../parts/states.tsx';
import { Count } from '../parts/text.tsx';
import styles from './board.module.css';
import type { BoardHeader, BoardMessage, BoardView } from './board-view.ts';
import { FeedCard, SkeletonCard } from './feed-card.tsx';
import { MonthButton, MonthStrip } from './month-strip.tsx';

/**
 * Compared with `clientWidth`, so it is in CSS pixels; a board of exactly 760 is still narrow.
 */
const NARROW_BOARD = 760;
/**
 * Placeholder widths for the months while loading. They also serve as React keys, so no two may be
 * equal.
 */
const MONTH_WIDTHS = [72, 54, 56, 52];

interface Props extends BoardView {
  /** A narrow board has fewer cards, so its owner keeps what it measures. */
  isNarrow: boolean;
  /**
   * Called only when the measured state differs from `isNarrow`. The owner must store the new
   * value, or the cards won't be fitted.
   */
  onNarrow: (isNarrow: boolean) => void;
}

/** One page of game updates, or of search results. */
export function Board({ header, body, isNarrow, onNarrow }: Props) {
  const t = useT();
  const titleId = useId();
  const { ref } = useFitted((board) => {
    const hasNarrowed = board.clientWidth <= NARROW_BOARD;
    // A change of width state skips the fitting, because the cards now on the board belong to the
    // old layout. At 700 pixels with `isNarrow` still false, the owner is told first, and a later
    // run with `isNarrow` true fits the cards.
    if (hasNarrowed !== isNarrow) onNarrow(hasNarrowed);
    else fitCards(board, isNarrow, (count) => t('+{count} more', { count }));
  });
  return (
    <section ref={ref} className={styles.board} aria-labelledby={titleId} data-narrow={isNarrow || undefined}>
      <header className={styles.header}>
        <h2 id={titleId} className="ellipsis">
          {header.kind === 'search' ? t('Results for “{query}”', { query: header.query }) : t('Game updates')}
        </h2>
        <Controls header={header} />
      </header>
      {body.kind === 'state' && <BoardState {...body} />}
      {body.kind === 'cards' && (
        <div className={styles.grid}>
          {body.items.map((item, index) => (
            <FeedCard key={item.key} item={item} isLead={index === 0} />
          ))}
        </div>
      )}
      {body.kind === 'loading' && (
        <div className={styles.grid} aria-hidden>
          {Array.from({ length: body.count }, (_, index) => index).map((index) => (
            <SkeletonCard key={index} isLead={index === 0} />
          ))}
        </div>
      )}
    </section>
  );
}

/**
 * The switch covers each kind of header, so TypeScript can narrow `header` to the fields that a
 * case uses. A hidden header leaves only the title, as there are no months to pick from.
 */
function Controls({ header }: { header: BoardHeader }) {
  const t = useT();
  switch (header.kind) {
    case 'hidden':
      return null;
    case 'loading':
      return (
        <>
          <Count />
          <div className={styles.months}>
            {MONTH_WIDTHS.map((width) => (
              <Skeleton key={width} width={width} height={26} />
            ))}
          </div>
        </>
      );
    case 'months':
      return (
        <>
          <Count>{header.total}</Count>
          <MonthStrip months={header.months} activeMonth={header.activeMonth} onPick={header.onPickMonth} />
          <OnlyMine mine={header.mine} onMine={header.onMine} />
          {header.pager && <RangePager {...header.pager} />}
        </>
      );
    // The count beside the title adds up all tabs, not just the open one: 3 game updates and 2
    // posts show 5. Tabs without results are dimmed but can still be opened.
    case 'search':
      return (
        <>
          <Count>{header.tabs.reduce((sum, { count }) => sum + count, 0)}</Count>
          <div className={styles.tabs}>
            <TabList
              label={t('Search results')}
              tabs={header.tabs.map((tab) => ({
                ...tab,
                label: <span className={tab.count ? undefined : styles.dimmed}>{tab.label} </span>,
              }))}
              active={header.tab}
              onChange={header.onTab}
            />
          </div>
          {header.pager && <RangePager {...header.pager} />}
          <Button look="ghost" size="small" icon={<NIcon name="x" />} onClick={header.onClear}>
            {t('Clear search')}
          </Button>
        </>
      );
  }
}

/**
 * The fan of posters goes only with the empty and filtered states, not with errors, offline or a
 * fruitless search. The jump row needs at least one month, so it is absent when none of the
 * streamer's games has an update.
 */
function BoardState({ icon, title, text, action, jump }: BoardMessage) {
  const t = useT();
  return (
    <div className={styles.message}>
      {(icon === 'inbox' || icon === 'filter') && <Fan count={7} className={styles.fan} />}
      <LaneState icon={icon} title={title} text={text}>
        <Button size="small" icon={action.icon && <NIcon name={action.icon} />} onClick={action.onClick}>
          {action.label}
        </Button>
        {jump && jump.months.length > 0 && (
          <div className={styles.jump}>
            {t('Your games updated in')}
            {jump.months.map((month) => (
              <MonthButton key={month.key} month={month} onClick={() => jump.onPick(month.key)} />
            ))}
          </div>
        )}
      </LaneState>
    </div>
  );
}
