import type { MouseEvent } from 'react';
import { useState } from 'react';

/** Whether a menu is open, and beside which button: its only one, or one of a list whose items have one each. */
export function useMenu() {
  const [open, setOpen] = useState<{ id: string; anchor: HTMLElement } | null>(null);
  const close = () => setOpen(null);
  return {
    anchor: open?.anchor,
    /** The list's item whose menu is open. */
    id: open?.id,
    close,
    /** The attributes of the menu's button, which also closes it. */
    button: (id = '') => ({
      'aria-haspopup': 'menu' as const,
      'aria-expanded': open?.id === id,
      onClick: ({ currentTarget }: MouseEvent<HTMLElement>) =>
        setOpen(open?.id === id ? null : { id, anchor: currentTarget }),
    }),
    /** For a menu's item: closes the menu first. */
    choose: (action: () => unknown) => () => {
      close();
      action();
    },
  };
}
