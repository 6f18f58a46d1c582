/*
 * Renders rows of gifts in a list that can be folded. `useFold` watches the list element and
 * decides how many rows are shown; the button that unfolds the rest is itself the last item of the
 * list.
 */
import { useRef } from 'react';
import { FoldButton } from '#launcher/kit/fold/fold-button.tsx';
import { useFold } from '#launcher/kit/fold/use-fold.ts';
import { cx } from '#shared/cx.ts';
import styles from './gift-row.module.css';
import type { GiftRowRecord } from './gift-row.tsx';
import { GiftRow } from './gift-row.tsx';
import type { AlsoTip } from './use-also-tip.tsx';

interface Props {
  rows: readonly GiftRowRecord[];
  tip: AlsoTip;
  paused?: boolean;
  onSwap?: (row: GiftRowRecord) => void;
  twoColumns?: boolean;
}

/** As many gifts as fit, and the rest on demand. */
export function GiftRowList({ rows, tip, paused, onSwap, twoColumns }: Props) {
  const list = useRef<HTMLUListElement>(null);
  // Takes the full number of rows, not the number rendered, as the hidden ones have to be counted
  // too.
  const fold = useFold(list, rows.length);
  return (
    <ul
      ref={list}
      className={cx(styles.list, fold.className, twoColumns && styles.twoColumns)}
      onScroll={fold.onScroll}
    >
      {rows.slice(0, fold.shown).map((row) => (
        <GiftRow key={row.key} row={row} tip={tip} paused={paused} onSwap={onSwap} />
      ))}
      {fold.folds && (
        <li className={styles.fold}>
          <FoldButton open={fold.open} hiddenCount={fold.hiddenCount} onToggle={fold.toggle} />
        </li>
      )}
    </ul>
  );
}
