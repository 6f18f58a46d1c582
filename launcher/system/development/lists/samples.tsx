/*
 * Shows the list helpers at work: reordering by drag, cutting a scroll area to whole rows, and
 * paging. The sortable sample owns the order and gives it to the hook, which reports a move with
 * the complete new order. The other two samples keep no order: one hands two element refs to its
 * hook, and the other shares one page number among several pagers.
 */
import { useRef, useState } from 'react';
import { Card } from '#launcher/kit/card.tsx';
import { GripGlyph } from '#launcher/kit/icons/game-icons.tsx';
import { Pager } from '#launcher/kit/lists/pager.tsx';
import type { DropRule } from '#launcher/kit/lists/sortable-drag.ts';
import { sortableRow, useSortable } from '#launcher/kit/lists/use-sortable.ts';
import { useWholeRows } from '#launcher/kit/lists/use-whole-rows.ts';
import styles from './samples.module.css';

const NAMES = Array.from({ length: 14 }, (_, index) => `Row ${index + 1}`);
/**
 * Splits the 14 rows into indexes 0 to 3 and 4 to 13 when the list is in blocks.
 */
const FIRST_BLOCK = 4;

export function SortableSample({ title, drop }: { title: string; drop: DropRule }) {
  const [ids, setIds] = useState(NAMES);
  // One drop rule switches on the whole block behaviour: limited ranges, dragging from anywhere on
  // the row, and the block label.
  const inBlocks = drop === 'beside';
  // Row 3 sits at index 2 and gets the range [0, 3]; index 6 gets [4, 13]. Both ends are
  // inclusive, hence the minus one. As rows stay within their range, the label, which is computed
  // from the position, stays right for the row.
  const { handlers, announcement } = useSortable({
    ids,
    drop,
    // Replaces the order in one go; the new ids come back to the hook on the next render.
    onMove: (move) => setIds(move.ids),
    // The ids are already readable names, so they serve as key, label and announced name alike.
    nameOf: (id) => id,
    rangeOf: inBlocks
      ? (at) => (at < FIRST_BLOCK ? [0, FIRST_BLOCK - 1] : [FIRST_BLOCK, ids.length - 1])
      : undefined,
  });
  return (
    <Card title={title}>
      <ul className={styles.list} aria-label={title}>
        {ids.map((id, at) => (
          <li key={id} {...sortableRow(id)} onPointerDown={inBlocks ? handlers.onPointerDown : undefined}>
            <button type="button" aria-label={`Move ${id}`} {...handlers}>
              <GripGlyph />
            </button>
            {id}
            {inBlocks && <small>{at < FIRST_BLOCK ? 'TikTok' : 'YouTube'}</small>}
          </li>
        ))}
      </ul>
      <p className="visually-hidden" aria-live="polite">
        {announcement}
      </p>
    </Card>
  );
}

export function WholeRowsSample() {
  const wrapper = useRef<HTMLDivElement>(null);
  const list = useRef<HTMLUListElement>(null);
  // Both refs are still null during the first render, as React fills them when it commits the
  // elements below.
  useWholeRows(wrapper, list);
  return (
    <Card title="Cut to whole rows">
      <div ref={wrapper} className={styles.room}>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by keyboard */}
        <ul ref={list} className={styles.list} tabIndex={0}>
          {NAMES.map((name) => (
            <li key={name}>{name}</li>
          ))}
        </ul>
      </div>
    </Card>
  );
}

export function PagerSamples() {
  // Zero-based and shared, so turning one pager moves the others with it.
  const [page, onPage] = useState(0);
  const pager = { page, onPage, pages: 4, previousLabel: 'Previous', nextLabel: 'Next' };
  // Three items to a page: page 0 reads 1–3 and page 3 reads 10–12, which matches 4 pages and a
  // total of 12.
  const range = (
    <>
      <b>{`${page * 3 + 1}–${page * 3 + 3}`}</b> of 12
    </>
  );
  // The last pager sets its page count after the spread, so 0 overrides the 4 and shows the empty
  // case. Placed before the spread it would have no effect.
  return (
    <Card title="Pagers">
      <div className={styles.pagers}>
        <Pager {...pager} />
        <Pager {...pager} dots />
        <Pager {...pager} position={range} />
        <Pager {...pager} pages={0} />
      </div>
    </Card>
  );
}
