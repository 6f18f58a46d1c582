import type { ReactNode, RefObject } from 'react';
import { useRef } from 'react';
import { useWholeRows } from '#launcher/kit/lists/use-whole-rows.ts';
import styles from './row-list.module.css';

/** In pixels; `mapping-row.module.css` has the same limits. */
export const ROW_HEIGHT = { min: 46, max: 58 };

interface Props {
  listRef: RefObject<HTMLUListElement | null>;
  rows: ReactNode;
}

/** Rows that fill the panel, or end on a whole one and scroll. */
export function RowList({ listRef, rows }: Props) {
  const wrapper = useRef<HTMLDivElement>(null);
  useWholeRows(wrapper, listRef, ROW_HEIGHT);
  return (
    <div ref={wrapper} className={styles.wrapper}>
      <ul ref={listRef} className={styles.list}>
        {rows}
      </ul>
    </div>
  );
}
