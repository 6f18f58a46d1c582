/*
 * Frames an overlay editor with its header and puts the stage and settings, passed as children,
 * below it. Edits to the name and the switch go up through `onChange` and come back in `overlay`,
 * so no copy of them is kept here. Copying the link, duplicating and deleting are left to hooks
 * bound to the overlay's id. The link hook also decides whether the copy guide is open, and its
 * status is shared by the header's button and the guide's.
 */
import type { ReactNode } from 'react';
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { CopyLinkButton } from '#launcher/features/stream-link/copy-link-button.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import { OVERLAY_TYPE_META } from '#shared/stream-overlays/catalog.ts';
import type { StreamOverlay } from '#shared/stream-overlays/records.ts';
import { OvlIcon } from '../icons.tsx';
import { Tag, TypeIcon } from '../parts.tsx';
import { CopyGuide } from './copy-guide.tsx';
import styles from './editor.module.css';
import { NameField } from './name-field.tsx';
import { OverlayMenu } from './overlay-menu.tsx';
import { useDelete, useDuplicate, useOverlayLink } from './use-overlay-actions.ts';

interface Props {
  /** With its unsaved edits. */
  overlay: StreamOverlay;
  /** A short line about it. */
  meta: string;
  /**
   * Only for display. Trailing slashes are cut off because the markup draws its own, so a base
   * ending in two slashes still shows one. If it is undefined or empty, a translated word takes
   * its place. The secret part of the link is drawn as fixed dots and isn't held in this markup.
   */
  linkBase: string | undefined;
  /**
   * Each call carries one field, so renaming doesn't touch the switch and the other way round.
   */
  onChange: (patch: { name: string } | { enabled: boolean }) => void;
  onSelect: (id: string) => void;
  flush: () => Promise<unknown>;
  /** The stage and the settings column. */
  children: ReactNode;
}

/** The frame of every editor: name, switch, link and menu. */
export function EditorHeader({ overlay, meta, linkBase, onChange, onSelect, flush, children }: Props) {
  const { id, type, name, enabled } = overlay;
  const t = useT();
  const link = useOverlayLink(id);
  // `flush` goes along because `overlay` may hold edits that aren't saved yet, and `onSelect` so
  // that the selection can move to the copy.
  const { duplicate, isDuplicating } = useDuplicate(id, flush, onSelect);
  const remove = useDelete(id);
  // Set by both the pencil button and the menu's rename entry. While it is true, the name field
  // replaces the heading, the button and the line below them.
  const [isRenaming, setRenaming] = useState(false);
  const renameButton = useRef<HTMLButtonElement>(null);
  const { icon, name: typeName } = OVERLAY_TYPE_META[type];

  // The two ways to end differ in where the focus belongs. After a blur it has already moved to
  // something else and must not be pulled back. After a key the field that held it disappears, so
  // it is given to the rename button.
  function endRenaming(by: 'key' | 'blur'): void {
    if (by === 'blur') return setRenaming(false);
    // The rename button isn't mounted while the field is open, so its ref is null. `flushSync`
    // makes React render it at once. With a plain state update the next line would find nothing to
    // focus, and keyboard users would lose their place.
    flushSync(() => setRenaming(false));
    renameButton.current?.focus();
  }

  return (
    <section className={styles.editor} aria-label={name}>
      <header className={styles.head}>
        <TypeIcon icon={icon} size={24} />
        <div className={styles.title}>
          {isRenaming ? (
            <div className={styles.nameField}>
              <NameField name={name} onChange={(next) => onChange({ name: next })} onClose={endRenaming} />
            </div>
          ) : (
            <>
              <div>
                <h2 className="ellipsis" title={name}>
                  {name}
                </h2>
                <IconButton
                  ref={renameButton}
                  label={t('Rename')}
                  look="ghost"
                  onClick={() => setRenaming(true)}
                >
                  <OvlIcon name="edit" />
                </IconButton>
              </div>
              <div>
                <Tag icon={icon}>{t(typeName)}</Tag>
                <small className={styles.meta} title={meta}>
                  {meta}
                </small>
              </div>
            </>
          )}
        </div>
        <div className={styles.onStream}>
          <Switch
            label={t('On stream')}
            detail={t('Shows and counts')}
            on={enabled}
            onChange={(on) => onChange({ enabled: on })}
          />
        </div>
        <div className={styles.link} title={t("Your overlay's private link")}>
          <OvlIcon name="lock" size={15} />
          <code aria-hidden>
            <span className="ellipsis">{linkBase?.replace(/\/+$/, '') || t('overlay')}</span>/
            <b>••••••••••</b>
          </code>
          <CopyLinkButton look="primary" size="small" status={link.status} onClick={link.copyAndGuide} />
        </div>
        <Button className={styles.howTo} look="ghost" size="small" onClick={() => link.openGuide()}>
          {t('How to add it')}
          <OvlIcon name="right" />
        </Button>
        <OverlayMenu
          name={name}
          isDuplicating={isDuplicating}
          onRename={() => setRenaming(true)}
          onDuplicate={duplicate}
          onNewLink={link.renew}
          onDelete={remove}
        />
      </header>
      <div className={styles.body}>{children}</div>
      {link.guide && (
        <CopyGuide
          name={name}
          isCopied={link.guide.outcome === 'copied'}
          copyStatus={link.status}
          onCopy={link.copy}
          onClose={link.closeGuide}
        />
      )}
    </section>
  );
}
