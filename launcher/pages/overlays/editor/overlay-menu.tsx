/*
 * Shows an overlay's "More" button, its menu, and the questions that two of its entries ask first.
 * Renaming and duplicating go from the menu straight to the caller's handler. A new link and a
 * deletion only set `question`, which mounts a dialog, and that dialog gets the handler to run on
 * confirmation.
 */
import { useState } from 'react';
import { IconButton } from '#launcher/kit/button.tsx';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { useT } from '#launcher/kit/text.ts';
import { OvlIcon } from '../icons.tsx';
import styles from './editor.module.css';

interface Props {
  name: string;
  /**
   * Disables the entry while a copy is being made, so that opening the menu again can't start a
   * second one.
   */
  isDuplicating: boolean;
  onRename: () => void;
  onDuplicate: () => void;
  /**
   * This and `onDelete` are given to a dialog, not to the menu entry, because neither can be taken
   * back.
   */
  onNewLink: () => Promise<void>;
  onDelete: () => Promise<void>;
}

export function OverlayMenu(props: Props) {
  const { name, isDuplicating, onRename, onDuplicate, onNewLink, onDelete } = props;
  const t = useT();
  const menu = useMenu();
  // One state for both questions, so at most one dialog is open; null means none. It lives outside
  // the popover, which is rendered only while `menu.anchor` is set and would take a dialog inside
  // it along when it goes.
  const [question, setQuestion] = useState<'regenerate' | 'delete' | null>(null);
  // Nothing else here sets the question back to null, so the dialogs go away only through their
  // `onClose`, after a confirmation as well.
  const close = () => setQuestion(null);

  return (
    <>
      <IconButton label={t('More')} look="quiet" size="small" {...menu.button()}>
        <OvlIcon name="dots" />
      </IconButton>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} align="right" label={t('More')} onClose={menu.close}>
          <QgMenuItem icon={<OvlIcon name="edit" size={16} />} onClick={menu.choose(onRename)}>
            {t('Rename')}
          </QgMenuItem>
          <QgMenuItem
            icon={<OvlIcon name="dup" size={16} />}
            disabled={isDuplicating}
            onClick={menu.choose(onDuplicate)}
          >
            {t('Duplicate')}
          </QgMenuItem>
          <QgMenuItem
            icon={<OvlIcon name="restart" size={16} />}
            onClick={menu.choose(() => setQuestion('regenerate'))}
          >
            {t('Get a new link')}{' '}
            <small className={styles.secondLine}>{t('The old link stops working in OBS')}</small>
          </QgMenuItem>
          <QgMenuRule />
          <QgMenuItem
            danger
            icon={<OvlIcon name="trash" size={16} />}
            onClick={menu.choose(() => setQuestion('delete'))}
          >
            {t('Delete overlay')} <small className={styles.secondLine}>{t('Remove it from OBS too')}</small>
          </QgMenuItem>
        </QgPopover>
      )}
      {question === 'regenerate' && (
        <QgConfirm
          title={t('Get a new link?')}
          confirmLabel={t('Get a new link')}
          onConfirm={onNewLink}
          onClose={close}
        >
          {t('The old link stops working right away. Paste the new one into OBS or LIVE Studio.')}
        </QgConfirm>
      )}
      {question === 'delete' && (
        <QgConfirm
          title={t('Delete {name}?', { name })}
          confirmLabel={t('Delete overlay')}
          onConfirm={onDelete}
          onClose={close}
        >
          {t("It disappears from your stream right away and its link stops working. This can't be undone.")}
        </QgConfirm>
      )}
    </>
  );
}
