import type { ReactNode, RefObject } from 'react';
import { useRef } from 'react';
import styles from './row-list.module.css';
import { useWholeRows } from './use-whole-rows.ts';

interface Props {
  listRef: RefObject<HTMLUListElement | null>;
  rows: ReactNode;
}

/** Rows that fill the panel, or end on a whole one and scroll. */
export function RowList({ listRef, rows }: Props) {
  const wrapper = useRef<HTMLDivElement>(null);
  useWholeRows(wrapper, listRef);
  return (
    <div ref={wrapper} className={styles.wrapper}>
      <ul ref={listRef} className={styles.list}>
        {rows}
      </ul>
    </div>
  );
}
