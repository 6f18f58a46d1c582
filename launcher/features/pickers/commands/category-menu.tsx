/*
 * Shows a button labelled with the current category and, once pressed, a popover listing the
 * categories with their sizes. The choice itself belongs to the owner: value comes in, picking an
 * item calls onChange, and null stands for no narrowing. The popover is mounted only while the
 * menu has an anchor, and that same anchor is measured to decide whether three columns fit.
 */
import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import { QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './category-menu.module.css';
import type { CommandGroup } from './use-command-groups.ts';

/**
 * Above this many groups the menu gets two columns: 8 stay in one, 9 are split.
 */
const TWO_COLUMN_CATEGORIES = 8;
const THREE_COLUMN_CATEGORIES = 18;
/**
 * Least width, in CSS pixels, of the element around the button before a third column is used.
 */
const THREE_COLUMN_PANEL_WIDTH = 760;

interface Props extends Pick<ButtonProps, 'size' | 'className'> {
  groups: readonly CommandGroup[];
  /** Null: all. */
  value: string | null;
  /** What the button says for all. */
  allLabel?: string;
  onChange: (category: string | null) => void;
}

/** Narrows a list of commands to one category. */
export function CategoryMenu({ groups, value, allLabel, onChange, ...button }: Props) {
  const t = useT();
  const menu = useMenu();
  // Stays undefined for null and for a key that is in no group, and the button then falls back to
  // the text for all.
  const chosen = groups.find(({ key }) => key === value);
  // Counts every command of each group, not just its search matches, so the numbers hold still
  // while a search narrows the list.
  const total = groups.reduce((sum, { commands }) => sum + commands.length, 0);
  // Called while rendering the open popover, so the width is read at that moment. Without an
  // anchor or a parent it counts as 0, which rules the third column out.
  const isPanelWide = () => (menu.anchor?.parentElement?.clientWidth ?? 0) >= THREE_COLUMN_PANEL_WIDTH;
  const item = (key: string | null, label: string, count: number) => (
    <QgMenuItem key={key} checked={key === value} note={count} onClick={menu.choose(() => onChange(key))}>
      {label}
    </QgMenuItem>
  );
  return (
    <>
      <Button look="quiet" title={t('Category')} {...button} {...menu.button()}>
        <span className="ellipsis">{chosen?.label ?? allLabel ?? t('All categories')}</span>
        <Glyph drawing={shapes.chevronDown} size={18} />
      </Button>
      {menu.anchor && (
        <QgPopover
          anchor={menu.anchor}
          align="right"
          label={t('Category')}
          className={cx(
            styles.menu,
            groups.length > TWO_COLUMN_CATEGORIES && styles.twoColumns,
            groups.length > THREE_COLUMN_CATEGORIES && isPanelWide() && styles.threeColumns,
          )}
          onClose={menu.close}
        >
          {item(null, t('All categories'), total)}
          <QgMenuRule />
          {groups.map(({ key, label, commands }) => item(key, label, commands.length))}
        </QgPopover>
      )}
    </>
  );
}
