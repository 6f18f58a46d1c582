import type { KeyboardEvent, ReactNode } from 'react';
import { useLayoutEffect, useState } from 'react';
import { AnchoredLayer } from '#launcher/kit/layers/anchored-layer.tsx';
import { ModalDialog } from '#launcher/kit/layers/modal-dialog.tsx';
import { placeMenu } from '#launcher/kit/menu/place-menu.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { cx } from '#shared/cx.ts';
import styles from './popover.module.css';

const firstField = (layer: HTMLElement) => layer.querySelector('input');

interface Props {
  anchor: HTMLElement;
  label: string;
  onClose: () => void;
  className?: string;
  children: ReactNode;
}

interface QsPopoverProps extends Props {
  /** The block below which it opens, with an arrow `arrowAt` pixels from its left edge. */
  around?: { block: HTMLElement; arrowAt: number };
  onKeyDown?: (event: KeyboardEvent<HTMLElement>) => void;
}

/** Opens below its anchor, with the focus in its first field. */
export const QsPopover = ({ around, className, ...layer }: QsPopoverProps) => (
  <AnchoredLayer
    {...layer}
    role="dialog"
    className={cx(around && styles.pointing, className)}
    firstFocus={firstField}
    place={(anchor, size, view) => {
      const block = around?.block.getBoundingClientRect();
      const box = block
        ? { left: block.left, right: block.right, top: block.top, bottom: block.bottom + 6 }
        : anchor;
      return { ...placeMenu('left', box, size, view), '--arrow-at': `${around?.arrowAt ?? 0}px` };
    }}
  />
);

interface ModalPopoverProps extends Props {
  /** Whether Escape or a press beside it closes it. */
  canDismiss: boolean;
  /** A copy of the anchor's face, which stays bright above the scrim. */
  ghost: ReactNode;
}

/** A popover above a dimmed page. It follows its anchor through a resize, and keeps what was typed. */
export function ModalPopover({
  anchor,
  label,
  onClose,
  canDismiss,
  ghost,
  className,
  children,
}: ModalPopoverProps) {
  const [box, setBox] = useState<HTMLElement | null>(null);
  const size = useBoxSize(box);
  // An error that makes it taller mustn't throw it to the anchor's other side.
  const [firstHeight, setFirstHeight] = useState(0);
  if (!firstHeight && size.height) setFirstHeight(size.height);
  const [anchorBox, setAnchorBox] = useState(() => anchor.getBoundingClientRect());
  // A notice bar moves the anchor too, and resizes the page as the window does.
  useLayoutEffect(() => {
    const observer = new ResizeObserver(() => setAnchorBox(anchor.getBoundingClientRect()));
    observer.observe(anchor.closest('main') ?? document.body);
    return () => observer.disconnect();
  }, [anchor]);

  const view = { width: innerWidth, height: innerHeight };
  const { top, left } = placeMenu('right', anchorBox, { ...size, height: firstHeight }, view);
  const dismiss = canDismiss ? onClose : undefined;
  return (
    <ModalDialog
      aria-label={label}
      className={styles.scrim}
      onDismiss={dismiss}
      firstFocus={firstField}
      onMouseDown={(event) => {
        if (event.target !== event.currentTarget) return;
        // The focus stays in the form.
        event.preventDefault();
        // The second press of a double-click on the anchor lands here too.
        if (event.detail < 2) dismiss?.();
      }}
    >
      <div className={styles.ghost} style={{ top: anchorBox.top, left: anchorBox.left }} inert>
        {ghost}
      </div>
      <div
        ref={setBox}
        className={cx(styles.box, className)}
        style={{ top: Math.min(top, view.height - size.height - 8), left }}
      >
        {children}
      </div>
    </ModalDialog>
  );
}
