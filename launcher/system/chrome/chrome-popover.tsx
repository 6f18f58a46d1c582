/*
 * Places a popover below a given element and joins it to the shared anchored layer. The layer
 * hands the anchor's box, the popover's size and the window's size to the placing function, which
 * gives back the position and the arrow's offset as a CSS variable. The kind then settles the
 * role, the first focus and whether menu keys are handled.
 */
import type { ReactNode } from 'react';
import type { Box, Placement, Size } from '#launcher/kit/layers/anchored-layer.tsx';
import { AnchoredLayer } from '#launcher/kit/layers/anchored-layer.tsx';
import { tabStops } from '#launcher/kit/layers/focus.ts';
import { handleMenuKey, itemsOf } from '#launcher/kit/menu/menu-keys.ts';
import { cx } from '#shared/cx.ts';
import styles from './chrome-popover.module.css';

const EDGE = 16;
const GAP = 12;

type Align = 'left' | 'right';

/** Under its anchor, with an arrow that points at it, and never outside the window. */
function placeChromePopover(align: Align, anchor: Box, { width }: Size, view: Size): Placement {
  const wanted = align === 'left' ? anchor.left - 8 : anchor.right + GAP - width;
  // The left margin is applied last, so a popover too wide for the window keeps its left edge in
  // view.
  const left = Math.max(EDGE, Math.min(view.width - EDGE - width, wanted));
  // Anchor 100 to 140, aligned left, with room to spare: left is 92 and the arrow 120 - 92 - 6 =
  // 22.
  const arrow = (anchor.left + anchor.right) / 2 - left - 6;
  return {
    top: anchor.bottom + GAP,
    left,
    '--arrow': `${Math.min(width - 30, Math.max(18, arrow))}px`,
  };
}

interface Props {
  anchor: HTMLElement;
  onClose: () => void;
  align: Align;
  kind: 'menu' | 'dialog';
  label: string;
  className?: string;
  children: ReactNode;
}

/** Hangs from the top bar. */
export const ChromePopover = ({ anchor, onClose, align, kind, label, className, children }: Props) => (
  <AnchoredLayer
    anchor={anchor}
    align={align}
    place={(...where) => placeChromePopover(align, ...where)}
    firstFocus={(layer) =>
      layer.querySelector<HTMLElement>('[data-autofocus]') ??
      (kind === 'menu' ? itemsOf(layer) : tabStops(layer))[0]
    }
    staysOnScroll
    onClose={onClose}
    onKeyDown={kind === 'menu' ? (event) => handleMenuKey(event, onClose) : undefined}
    role={kind}
    label={label}
    className={cx(styles.popover, className)}
  >
    <i className={styles.arrow} />
    {children}
  </AnchoredLayer>
);
