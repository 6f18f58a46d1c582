import type { MouseEvent } from 'react';
import { useState } from 'react';

/** The one open menu of a list whose items each have a menu button. */
export function useMenu() {
  const [open, setOpen] = useState<{ id: string; anchor: HTMLElement } | null>(null);
  const close = () => setOpen(null);
  return {
    open,
    close,
    /** The attributes of an item's menu button. */
    button: (id: string) => ({
      'aria-haspopup': 'menu' as const,
      'aria-expanded': open?.id === id,
      onClick: ({ currentTarget }: MouseEvent<HTMLElement>) =>
        setOpen(open?.id === id ? null : { id, anchor: currentTarget }),
    }),
    choose: (action: () => unknown) => () => {
      close();
      action();
    },
  };
}
