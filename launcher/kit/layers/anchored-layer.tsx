/*
 * Shows content in a manual popover beside an anchor element and closes it on an outside press,
 * Escape, a scroll or a resize. One layout effect shows the popover and registers it in the layer
 * stack, the next measures, places and focuses it, and the last listens on the window. Closing is
 * only requested through `onClose`: the layer goes when the parent unmounts it, and the cleanup
 * then hands the focus back.
 */
import type { AriaRole, CSSProperties, KeyboardEvent, ReactNode } from 'react';
import { useEffectEvent, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { cx } from '#shared/cx.ts';
import styles from './anchored-layer.module.css';
import { focusedElement, focusOn } from './focus.ts';
import { isNewestLayer, openLayer } from './stack.ts';

export type Box = Pick<DOMRect, 'top' | 'right' | 'bottom' | 'left'>;
export type Size = { width: number; height: number };
/** May also set custom properties, such as an arrow's position. */
export type Placement = { top: number; left: number } & Record<`--${string}`, string | number>;

interface Props {
  anchor: HTMLElement;
  /** Called before the first paint and whenever the anchor or the alignment changes. */
  place: (anchor: Box, size: Size, view: Size) => Placement;
  /**
   * Passed to no calculation here; a new value only makes `place` run again.
   */
  align?: string;
  onClose: () => void;
  /**
   * When it finds nothing, the layer itself takes the focus.
   */
  firstFocus: (layer: HTMLElement) => HTMLElement | null | undefined;
  staysOnScroll?: boolean;
  role: AriaRole;
  label?: string;
  className?: string;
  style?: CSSProperties;
  onKeyDown?: (event: KeyboardEvent<HTMLElement>) => void;
  children: ReactNode;
}

function show(layer: HTMLElement): void {
  try {
    if (!layer.matches(':popover-open')) layer.showPopover();
  } catch {
    // Without the attribute it renders in place.
    layer.removeAttribute('popover');
  }
}

/** Floats beside its anchor for as long as it is mounted. */
export function AnchoredLayer(props: Props) {
  const { anchor, align, className, style, children } = props;
  const semantics = { role: props.role, 'aria-label': props.label, onKeyDown: props.onKeyDown };
  const ref = useRef<HTMLDivElement>(null);
  // Effect events read the latest props, so a parent may pass new functions on each render without
  // the layer being shown, placed or focused again.
  const close = useEffectEvent(() => props.onClose());
  const findPlace = useEffectEvent(props.place);
  const findFirstFocus = useEffectEvent(props.firstFocus);
  const currentAnchor = useEffectEvent(() => anchor);
  const { staysOnScroll = false } = props;

  // Must stay ahead of the placing effect: layout effects run in order, and a popover that isn't
  // shown yet has no size to measure.
  useLayoutEffect(() => {
    const layer = ref.current;
    if (!layer) return;
    show(layer);
    const closeLayer = openLayer(layer);
    return () => {
      closeLayer();
      const focused = focusedElement();
      const opener = currentAnchor();
      // The layer is still in the document during this cleanup, so focus inside it can be
      // detected. Focus that has already moved elsewhere stays there.
      if (focused && layer.contains(focused) && opener.isConnected) focusOn(opener);
    };
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: positions again when the alignment changes.
  useLayoutEffect(() => {
    const layer = ref.current;
    if (!layer) return;
    const size = { width: layer.offsetWidth, height: layer.offsetHeight };
    const view = { width: window.innerWidth, height: window.innerHeight };
    const { top, left, ...more } = findPlace(anchor.getBoundingClientRect(), size, view);
    const look = { top: `${top}px`, left: `${left}px`, visibility: 'visible', ...more };
    // Numbers in `more` are written without a unit: 12 becomes `12`, not `12px`.
    for (const [name, value] of Object.entries(look)) layer.style.setProperty(name, String(value));
    // Comes after `visibility` is set, because a hidden element can't take the focus.
    focusOn(findFirstFocus(layer) ?? layer);
  }, [anchor, align]);

  useLayoutEffect(() => {
    // The anchor counts as inside, so a press on it is left to its own handler.
    const isOutside = ({ target }: Event) =>
      target instanceof Node && !ref.current?.contains(target) && !anchor.contains(target);
    const isNewest = () => ref.current !== null && isNewestLayer(ref.current);

    // A press in a layer opened above this one is outside too, but must not close this one.
    const pressed = (event: Event) => isOutside(event) && isNewest() && close();
    const scrolled = ({ target }: Event) =>
      !staysOnScroll && !(target instanceof Node && ref.current?.contains(target)) && close();
    const keyPressed = (event: globalThis.KeyboardEvent) => {
      // While text is being composed, Escape belongs to the input method.
      if (event.key !== 'Escape' || event.isComposing || !isNewest()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      close();
    };
    const resized = () => close();

    window.addEventListener('mousedown', pressed, true);
    window.addEventListener('keydown', keyPressed, true);
    // Scroll events of inner elements don't bubble, so only capturing catches them here.
    window.addEventListener('scroll', scrolled, true);
    window.addEventListener('resize', resized);
    return () => {
      window.removeEventListener('mousedown', pressed, true);
      window.removeEventListener('keydown', keyPressed, true);
      window.removeEventListener('scroll', scrolled, true);
      window.removeEventListener('resize', resized);
    };
  }, [anchor, staysOnScroll]);

  return createPortal(
    <div
      ref={ref}
      popover="manual"
      {...semantics}
      tabIndex={-1}
      className={cx(styles.layer, className)}
      style={style}
    >
      {children}
    </div>,
    // Everything outside an open modal dialog is inert.
    anchor.closest('dialog') ?? document.body,
  );
}
