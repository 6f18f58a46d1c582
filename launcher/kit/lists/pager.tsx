/*
 * Draws a position such as "2 / 5", optional dots and two arrows for a paged view. It holds no
 * state: the parent owns the page number and gets the wanted one through `onPage`. The number is
 * clamped before anything is drawn, so that position, dots and arrows agree on one page.
 */
import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { IconButton } from '../button.tsx';
import { Glyph } from '../icons/drawing.tsx';
import { chevronLeft, chevronRight } from '../icons/shapes.ts';
import styles from './pager.module.css';

/** The page to show, from 0: after a resize the stored number can lie behind the last page. */
export const shownPage = (page: number, pages: number): number => Math.max(0, Math.min(page, pages - 1));

interface Props {
  /** From 0. */
  page: number;
  /**
   * May be 0: the position then reads "0 / 0" and both arrows do nothing.
   */
  pages: number;
  onPage: (page: number) => void;
  previousLabel: string;
  nextLabel: string;
  /** In place of "2 / 5". */
  position?: ReactNode;
  dots?: boolean;
  className?: string;
}

export function Pager({ page, pages, onPage, previousLabel, nextLabel, position, dots, className }: Props) {
  // Steps count from the clamped page: with a stored 7 and 3 pages, the previous arrow asks for 1,
  // not 6.
  const shown = shownPage(page, pages);
  // `aria-disabled` doesn't stop clicks, so the handler itself checks `isAtEnd`.
  const arrow = (step: 1 | -1) => {
    const isAtEnd = shown + step < 0 || shown + step >= pages;
    return (
      <IconButton
        label={step < 0 ? previousLabel : nextLabel}
        look="quiet"
        size="small"
        // Not `disabled`: the arrow that reaches the last page keeps the focus.
        aria-disabled={isAtEnd || undefined}
        onClick={() => isAtEnd || onPage(shown + step)}
      >
        <Glyph drawing={step < 0 ? chevronLeft : chevronRight} />
      </IconButton>
    );
  };
  return (
    <div className={cx(styles.pager, className)}>
      <span className={styles.position} aria-live="polite">
        {position ?? `${pages ? shown + 1 : 0} / ${pages}`}
      </span>
      {dots && (
        <span className={styles.dots} aria-hidden>
          {Array.from({ length: pages }, (_, dot) => dot).map((dot) => (
            <i key={dot} data-current={dot === shown || undefined} />
          ))}
        </span>
      )}
      {arrow(-1)}
      {arrow(1)}
    </div>
  );
}
