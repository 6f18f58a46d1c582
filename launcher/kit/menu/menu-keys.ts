import type { KeyboardEvent } from 'react';
import { focusOn, itemByKey } from '../layers/focus.ts';

const ITEMS = '[role=menuitem]:not(:disabled), [role=menuitemradio]:not(:disabled)';
export const itemsOf = (menu: HTMLElement) => [...menu.querySelectorAll<HTMLElement>(ITEMS)];

/** The arrows, Home and End move between a menu's items; Tab leaves it. */
export function handleMenuKey(event: KeyboardEvent<HTMLElement>, onClose: () => void): void {
  const item = itemByKey(event.key, itemsOf(event.currentTarget));
  if (!item && event.key !== 'Tab') return;
  event.preventDefault();
  event.stopPropagation();
  if (item) focusOn(item);
  else onClose();
}
