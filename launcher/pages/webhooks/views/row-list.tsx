/*
 * Lays out the webhooks of a profile as a scrolling list, with captions above and a hint about
 * testing below. All rows share one popover: each row's button carries its webhook's id, and the
 * id of the open menu picks the row whose items are shown. Choices go out through `actions`,
 * `onMove` and `onCopy`, so the list itself changes no webhook.
 */
import { useRef, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { useScrollToNewRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { Rich, slotParams } from '#launcher/kit/rich-text.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { WhIconName } from '../icons.tsx';
import { WhIcon } from '../icons.tsx';
import type { ProfileView, WebhookRow } from '../model/rows.ts';
import { Tag } from '../parts.tsx';
import type { RowActions } from './row.tsx';
import { Row } from './row.tsx';
import styles from './rows.module.css';

interface Props {
  rows: readonly WebhookRow[];
  /**
   * Compared with the rows by identity, so it has to be the very object from `rows`. An equal copy
   * would highlight nothing.
   */
  selected: WebhookRow | undefined;
  hidden: boolean;
  /**
   * When empty, the menu has no move or copy items, and the rule above them goes too.
   */
  otherProfiles: readonly ProfileView[];
  actions: RowActions;
  onMove: (mapping: WebhookMapping, to: ProfileView) => void;
  onCopy: (mapping: WebhookMapping, to: ProfileView) => void;
  /**
   * Used by the button after the last row, which scrolls along with the list.
   */
  onAdd: () => void;
}

export function RowList({ rows, selected, hidden, otherProfiles, actions, onMove, onCopy, onAdd }: Props) {
  const t = useT();
  const menu = useMenu();
  // The scrolling box around both the list and the add button. Kept in state so that mounting it
  // triggers a render in which `useScrollCut` receives the element.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  // The `ul` itself, not the scrolling box: `useScrollToNewRows` gets it together with the
  // mappings in display order.
  const list = useRef<HTMLUListElement>(null);
  useScrollCut(scroller);
  useScrollToNewRows(
    list,
    rows.map(({ mapping }) => mapping),
  );
  // Looked up again on each render, so an open menu works with the row's current data, such as
  // `testing`. If the webhook has left `rows`, this is undefined and the popover isn't drawn.
  const inMenu = rows.find(({ mapping }) => mapping.id === menu.id);
  // The key has to match the `{test}` slot in the hint. `slotParams` fills the slot during
  // translation, and `Rich` then puts the tag in its place, wherever the translated sentence has
  // it.
  const nodes = { test: <Tag icon="play">{t('Test')}</Tag> };

  // A plain function that returns elements, called only for the row whose menu is open. Both lists
  // of profiles use the profile id as key, which is fine because keys only have to be unique
  // within one array.
  function menuItems({ mapping, testing }: WebhookRow) {
    // Builds the props that the items share. Wrapping the action in `menu.choose` here means no
    // item can skip it.
    const item = (icon: WhIconName, action: () => void) => ({
      icon: <WhIcon name={icon} size={16} />,
      onClick: menu.choose(action),
    });
    return (
      <>
        <QgMenuItem {...item('edit', () => actions.onEdit(mapping))}>{t('Edit')}</QgMenuItem>
        <QgMenuItem {...item('play', () => actions.onTest(mapping))} disabled={testing}>
          {t('Send a test')}
        </QgMenuItem>
        {otherProfiles.length > 0 && <QgMenuRule />}
        {otherProfiles.map((profile) => (
          <QgMenuItem key={profile.id} {...item('right', () => onMove(mapping, profile))}>
            {t('Move to {profile}', { profile: profile.name })}
          </QgMenuItem>
        ))}
        {otherProfiles.map((profile) => (
          <QgMenuItem key={profile.id} {...item('copy', () => onCopy(mapping, profile))}>
            {t('Copy to {profile}', { profile: profile.name })}
          </QgMenuItem>
        ))}
        <QgMenuRule />
        <QgMenuItem {...item('trash', () => actions.onDelete(mapping))} danger>
          {t('Delete…')}
        </QgMenuItem>
      </>
    );
  }

  return (
    <>
      <ColumnCaptions />
      <div ref={setScroller} className={styles.scroller}>
        <ul ref={list} aria-label={t('Your webhooks')}>
          {rows.map((row) => (
            <Row
              key={row.mapping.id}
              row={row}
              isSelected={row === selected}
              hidden={hidden}
              actions={actions}
              menuButton={menu.button(row.mapping.id)}
            />
          ))}
        </ul>
        <Button look="ghost" className={styles.add} icon={<WhIcon name="plus" />} onClick={onAdd}>
          {t('Add another webhook')}
          <small>· {t('pick what sets it off, paste the address, test it')}</small>
        </Button>
      </div>
      <SmallPrint className={styles.footer}>
        <Rich
          nodes={nodes}
          text={t(
            "Press {test} to send a pretend event from **Test User**. Your tool should react right away, and you'll hear its sound if it has one.",
            slotParams(nodes),
          )}
        />
      </SmallPrint>
      {menu.anchor && inMenu && (
        <QgPopover anchor={menu.anchor} align="right" label={inMenu.title} onClose={menu.close}>
          {menuItems(inMenu)}
        </QgPopover>
      )}
    </>
  );
}

/**
 * Hidden from screen readers, since the controls in the rows carry labels of their own.
 */
export function ColumnCaptions() {
  const t = useT();
  return (
    <div className={styles.captions} aria-hidden>
      <span>{t('When')}</span>
      <span>{t('Sends to')}</span>
      <span className={styles.roomy}>{t('Also plays')}</span>
      <span className={styles.tight}>{t('Sound')}</span>
      <span>{t('On')}</span>
    </div>
  );
}
