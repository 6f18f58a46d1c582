/*
 * Keeps and places a single tooltip for a whole sheet. A row calls `show` with its button, the
 * gift's name and the drives to list; the tip is rendered, then measured and moved before the
 * browser paints. A further `show` replaces what was there, and `hide` removes it.
 */
import type { ReactNode } from 'react';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { useT, useTGift } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './gift-row.module.css';
import type { GiftDrive } from './gift-row.tsx';
import { DriveMark } from './gift-row.tsx';

/**
 * The least distance in pixels between the tip and the sheet's edge, and also the gap to the
 * anchor below it.
 */
const EDGE = 8;

interface Shown {
  anchor: HTMLElement;
  gift: string;
  drives: readonly GiftDrive[];
}

export interface AlsoTip {
  /** Stands on the sheet. */
  element: ReactNode;
  isOpen: boolean;
  show: (anchor: HTMLElement, gift: string, drives: readonly GiftDrive[]) => void;
  hide: () => void;
}

/**
 * `low` wins if the limits cross, so a tip too wide for its sheet starts at the left margin.
 */
const within = (value: number, low: number, high: number) => Math.max(low, Math.min(value, high));

/** Above the anchor's row where there is room, else below the anchor. */
function place(tip: HTMLElement, anchor: HTMLElement, sheet: HTMLElement): void {
  const frame = sheet.getBoundingClientRect();
  const button = anchor.getBoundingClientRect();
  const row = (anchor.closest('[data-gift-row]') ?? anchor).getBoundingClientRect();
  const { offsetWidth: width, offsetHeight: height } = tip;
  // Positions are relative to the sheet. With the sheet's left at 100 and its width 600, a button
  // ending at 530 and a tip 200 wide, this is 530 - 100 + 6 - 200 = 236, within 8 and 392.
  const left = within(button.right - frame.left + 6 - width, EDGE, frame.width - width - EDGE);
  const above = row.top - frame.top + 2 - EDGE - height;
  const isAbove = above >= EDGE;
  // Aims at the middle of the button, measured from the tip's own left side, and stays clear of
  // the tip's corners.
  const pointer = within(button.left + button.width / 2 - frame.left - 5 - left, 10, width - 22);
  tip.classList.toggle(styles.up ?? '', isAbove);
  tip.style.left = `${left}px`;
  tip.style.top = `${isAbove ? above : button.bottom - frame.top + EDGE}px`;
  tip.style.setProperty('--pointer', `${pointer}px`);
}

/** The one tip of a sheet: what else a gift sets off. */
export function useAlsoTip(within: HTMLElement | null): AlsoTip {
  const t = useT();
  const tGift = useTGift();
  const ref = useRef<HTMLDivElement>(null);
  const [shown, setShown] = useState<Shown | null>(null);
  // A layout effect, because the size is known only once the tip is in the page, and a later move
  // would be seen as a jump.
  useLayoutEffect(() => {
    const sheet = within?.closest('dialog') ?? within;
    if (shown && sheet && ref.current) place(ref.current, shown.anchor, sheet);
  }, [shown, within]);
  return {
    isOpen: shown !== null,
    show: useCallback((anchor, gift, drives) => setShown({ anchor, gift, drives }), []),
    hide: useCallback(() => setShown(null), []),
    element: shown && (
      <div ref={ref} role="tooltip" className={cx(styles.tip)}>
        <b>{t('{gift} also drives', { gift: tGift(shown.gift) })}</b>
        {shown.drives.map((drive) => (
          <span key={drive.id}>
            <DriveMark drive={drive} />
            {drive.where} → <b>{drive.what}</b>
          </span>
        ))}
      </div>
    ),
  };
}
