import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import type { QgIconName } from '../icons/game-icons.tsx';
import { QgIcon } from '../icons/game-icons.tsx';
import { AnchoredLayer } from '../layers/anchored-layer.tsx';
import styles from './menu.module.css';
import { handleMenuKey, itemsOf } from './menu-keys.ts';
import { placeMenu } from './place-menu.ts';

interface QgPopoverProps {
  /** The element that opened the menu; the focus goes back to it. */
  anchor: HTMLElement;
  onClose: () => void;
  align?: 'left' | 'right';
  label?: string;
  className?: string;
  children: ReactNode;
}

/** A menu beside its button. Open while mounted; the parent unmounts it on `onClose`. */
export function QgPopover({ anchor, onClose, align = 'left', label, className, children }: QgPopoverProps) {
  return (
    <AnchoredLayer
      anchor={anchor}
      align={align}
      place={(...where) => placeMenu(align, ...where)}
      firstFocus={(menu) =>
        menu.querySelector<HTMLElement>('[aria-checked=true]:enabled') ?? itemsOf(menu)[0]
      }
      onClose={onClose}
      onKeyDown={(event) => handleMenuKey(event, onClose)}
      role="menu"
      label={label}
      className={cx(styles.menu, className)}
    >
      {children}
    </AnchoredLayer>
  );
}

interface QgMenuItemProps {
  icon?: QgIconName | Exclude<ReactNode, string>;
  onClick: () => void;
  disabled?: boolean;
  /** For destructive actions. */
  danger?: boolean;
  /** When set, the item is one option of a single choice. */
  checked?: boolean;
  note?: ReactNode;
  title?: string;
  children: ReactNode;
}

/** Choosing an item doesn't close the menu: its handler must, before anything else. */
export function QgMenuItem(props: QgMenuItemProps) {
  const { icon, onClick, disabled, danger, checked, note, title, children } = props;
  const semantics =
    checked === undefined ? { role: 'menuitem' } : { role: 'menuitemradio', 'aria-checked': checked };
  return (
    <button
      type="button"
      {...semantics}
      tabIndex={-1}
      disabled={disabled}
      title={title}
      className={cx(styles.item, danger && styles.danger)}
      onClick={onClick}
    >
      {typeof icon === 'string' ? <QgIcon name={icon as QgIconName} size={16} /> : icon}
      <span className={styles.label}>{children}</span>
      {note !== undefined && <small>{note}</small>}
    </button>
  );
}

export const QgMenuHead = ({ children }: { children: ReactNode }) => (
  <div className={styles.head} role="presentation">
    {children}
  </div>
);

export const QgMenuRule = () => <hr className={styles.rule} />;
