import type { RefObject } from 'react';
import { useLayoutEffect, useState } from 'react';

export type MenuDirection = 'down' | 'up';

const MARGIN = 16;
const FEWEST_ROWS = 2;
const USUAL_ROW = 54;
const GAP = 2;

interface MenuRoom {
  /** How many rows fit between the menu's anchor and the edge. */
  capacity: number;
  /** Where the pointer stands, under the anchor's button. */
  arrow: number;
  /** How far the fewest rows reach past the edge. */
  excess: number;
}

/** The edges are the page's when the menu opens inside one, else the window's. */
function roomBeside(anchor: Element, direction: MenuDirection): number {
  const { top, bottom } = anchor.getBoundingClientRect();
  const page = anchor.closest('main')?.getBoundingClientRect();
  const edge = direction === 'up' ? top - (page?.top ?? 0) : (page?.bottom ?? window.innerHeight) - bottom;
  return edge - MARGIN;
}

/** The list never scrolls: it shows what has room, and the search finds the rest. */
export function useMenuRoom(menu: RefObject<HTMLElement | null>, direction: MenuDirection): MenuRoom {
  const [room, setRoom] = useState<MenuRoom>({ capacity: Number.POSITIVE_INFINITY, arrow: 0, excess: 0 });
  useLayoutEffect(() => {
    function measure() {
      const anchor = menu.current?.parentElement;
      const list = menu.current?.querySelector('ul');
      const button = anchor?.querySelector('button')?.getBoundingClientRect();
      if (!menu.current || !anchor || !list || !button) return;
      const { offsetHeight, offsetWidth } = menu.current;
      const row = (list.querySelector('li')?.offsetHeight ?? USUAL_ROW) + GAP;
      const forRows = roomBeside(anchor, direction) - (offsetHeight - list.offsetHeight);
      const arrow = (button.left + button.right) / 2 - menu.current.getBoundingClientRect().left - 6;
      const capacity = Math.max(FEWEST_ROWS, Math.floor(forRows / row));
      setRoom({
        capacity,
        arrow: Math.max(18, Math.min(offsetWidth - 30, arrow)),
        excess: Math.max(0, Math.min(capacity, list.children.length) * row - forRows),
      });
    }
    measure();
    window.addEventListener('resize', measure);
    return () => window.removeEventListener('resize', measure);
  }, [menu, direction]);
  return room;
}
