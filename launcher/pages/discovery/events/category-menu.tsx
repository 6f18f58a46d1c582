/*
 * Lets the user narrow a list to one category, or go back to all, through a button with a popover
 * menu. The parent owns the choice: it passes in the chosen group and is told the new key, or null
 * for all. The state kept here is the button element, which both marks the menu as open and gives
 * the popover its anchor.
 */
import { useState } from 'react';
import type { CommandGroup } from '#launcher/features/pickers/commands/use-command-groups.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './events.module.css';

/**
 * The limits must be exceeded: 8 categories stay in one column and 9 get two.
 */
const TWO_COLUMN_CATEGORIES = 8;
/**
 * With 19 or more, a third column also needs a panel at least 760 pixels wide.
 */
const THREE_COLUMN_CATEGORIES = 18;
const THREE_COLUMN_PANEL_WIDTH = 760;

interface Props {
  /**
   * The menu's numbers count each group's `commands`; `matches` plays no part in them.
   */
  groups: readonly CommandGroup[];
  /** Undefined: all. */
  chosen: CommandGroup | undefined;
  onChoose: (key: string | null) => void;
}

export function CategoryMenu({ groups, chosen, onChoose }: Props) {
  const t = useT();
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const choose = (key: string | null) => () => {
    setAnchor(null);
    onChoose(key);
  };
  // Read from the button's parent at render. Nothing here watches the width, so a resize by itself
  // doesn't change the columns of an open menu.
  const isPanelWide = () => (anchor?.parentElement?.clientWidth ?? 0) >= THREE_COLUMN_PANEL_WIDTH;
  return (
    <>
      <Button
        look="quiet"
        size="small"
        className={styles.category}
        title={t('Category')}
        aria-haspopup="menu"
        aria-expanded={Boolean(anchor)}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        <span className="ellipsis">{chosen?.label ?? t('All categories')}</span>
        <QlIcon name="chevdown" />
      </Button>
      {anchor && (
        <QgPopover
          anchor={anchor}
          align="right"
          label={t('Category')}
          className={cx(
            styles.menu,
            groups.length > TWO_COLUMN_CATEGORIES && styles.twoColumns,
            groups.length > THREE_COLUMN_CATEGORIES && isPanelWide() && styles.threeColumns,
          )}
          onClose={() => setAnchor(null)}
        >
          <QgMenuItem
            checked={!chosen}
            note={groups.reduce((sum, { commands }) => sum + commands.length, 0)}
            onClick={choose(null)}
          >
            {t('All categories')}
          </QgMenuItem>
          <QgMenuRule />
          {groups.map(({ key, label, commands }) => (
            <QgMenuItem key={key} checked={key === chosen?.key} note={commands.length} onClick={choose(key)}>
              {label}
            </QgMenuItem>
          ))}
        </QgPopover>
      )}
    </>
  );
}
