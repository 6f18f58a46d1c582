/*
 * Renders the row that folds and unfolds a list. It keeps no state: `open` comes from the owner,
 * and a click is only reported through `onToggle`.
 */
import { cx } from '#shared/cx.ts';
import { PopIcon } from '../icons/popup-icons.tsx';
import { useT } from '../text.ts';
import './fold.css';

interface Props {
  open: boolean;
  hiddenCount: number;
  onToggle: () => void;
  /**
   * Replaces the count text while folded; "Show fewer" stays.
   */
  moreLabel?: string;
  className?: string;
}

/** The last row of a folded list. */
export function FoldButton({ open, hiddenCount, onToggle, moreLabel, className }: Props) {
  const t = useT();
  return (
    <button type="button" className={cx('qp-fold-row', className)} aria-expanded={open} onClick={onToggle}>
      <PopIcon name="down" />
      {open ? t('Show fewer') : (moreLabel ?? t('+{count} more', { count: hiddenCount }))}
    </button>
  );
}
