/*
 * Puts the gift event window together and decides how it may be left. useEditor holds the session
 * and its draft, useSave sends the changes, and the header, sentence, pane, banner rail and footer
 * read from these and call back. Escape, the backdrop, the close button, stepping to a neighbour
 * and opening the banner settings go through the discard guard. The footer's Cancel calls onClose
 * directly.
 */
import type { CSSProperties } from 'react';
import { useLayoutEffect, useRef, useState } from 'react';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useDiscardGuard } from '#launcher/kit/dialog/use-discard-guard.tsx';
import { ModalDialog } from '#launcher/kit/layers/modal-dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { BannerRail } from './banner/banner-rail.tsx';
import styles from './editor.module.css';
import { EditorFooter, footerHint } from './editor-footer.tsx';
import { EditorHeader } from './editor-header.tsx';
import { EditorPane } from './editor-pane.tsx';
import { Sentence } from './sentence/sentence.tsx';
import { sectionOf } from './session.ts';
import { useContentTop } from './use-content-top.ts';
import type { EditorProps } from './use-editor.ts';
import { useEditor } from './use-editor.ts';
import { useSave } from './use-save.ts';

export function EditorWindow(props: EditorProps) {
  const { game, platform, target, mappings, commands, onNavigate, onDelete, onOpenBannerEditor, onClose } =
    props;
  const t = useT();
  const top = useContentTop();
  const body = useRef<HTMLDivElement>(null);
  const giftSearch = useRef<HTMLInputElement>(null);
  const bannerNameField = useRef<HTMLInputElement>(null);
  // Covers the delete question alone; the discard question comes from the guard as its own dialog
  // element.
  const [asksDelete, setAsksDelete] = useState(false);

  const editor = useEditor(props);
  const { session, ownId, isNew, gift, banner } = editor;
  const { draft } = session;
  const { save, isSaving, hasUnsent } = useSave(editor, props);
  // The body given here is the text for closing. Stepping and leaving for the banner settings pass
  // their own, since they discard for another reason.
  const { discardThen, dialog } = useDiscardGuard(hasUnsent, {
    body: <p>{t('You changed this gift event. Closing discards those changes.')}</p>,
  });
  const close = () => discardThen(onClose);

  // The first gift leads on to the event pane and takes its focused tile with it.
  useLayoutEffect(() => {
    // When the focused tile is removed, the browser drops the focus to the document body. Testing
    // for that moves the focus just when it was lost and leaves it alone if the user put it
    // elsewhere. A layout effect does this before the next paint.
    if (session.pane === 'event' && document.activeElement === document.body)
      body.current?.querySelector<HTMLElement>('section input')?.focus();
  }, [session.pane]);

  const opened = target.mode === 'edit' ? target.mapping : null;
  // For a new gift event opened is null, so no id matches and the position is -1, which hides the
  // pager in the header.
  const position = mappings.findIndex(({ id }) => id === opened?.id);
  function step(to: number): void {
    const neighbour = mappings[to];
    // An index outside the list yields undefined and is ignored. A running save blocks stepping
    // too, so the window doesn't move on while its answer is pending.
    if (!neighbour || isSaving) return;
    // The current pane is translated to a section, so the neighbour opens at the same part of the
    // editor.
    const move = () => onNavigate(neighbour, sectionOf(session.pane));
    discardThen(move, {
      title:
        to > position
          ? t('Save changes before moving to the next gift event?')
          : t('Save changes before moving to the previous gift event?'),
      body: <p>{t('Save keeps your changes to this gift event; Discard drops them. Esc to stay.')}</p>,
      // The move is handed to save as its follow-up instead of being called next to it, because
      // saving is asynchronous.
      onSave: () => save(move),
    });
  }
  function leaveForBanner(): void {
    // This window is closed before the banner editor is asked for. Without an own id, null becomes
    // undefined and the banner editor opens with no gift event named.
    const leave = () => {
      onClose();
      onOpenBannerEditor(ownId ?? undefined);
    };
    discardThen(leave, {
      body: <p>{t('You changed this gift event. Opening the banner settings discards those changes.')}</p>,
    });
  }

  // The first focus goes to the gift search, or to the pressed part of the sentence when another
  // pane has left that ref empty. The pane is keyed by session.key, so a new key mounts it afresh
  // and drops its local state. The banner has no pane, so picking it focuses its name field.
  // Deleting names the next gift event, or the previous one at the end of the list: from position
  // 2 of 0 to 2 it names position 1, and from a list of one it names none.
  return (
    <ModalDialog
      onDismiss={close}
      onBackdrop={close}
      firstFocus={(window) =>
        giftSearch.current ?? window.querySelector<HTMLElement>('[data-part][aria-pressed=true]')
      }
      className={cx('qp-sheet', styles.window)}
      style={{ '--top': `${top}px` } as CSSProperties}
      tabIndex={-1}
    >
      <EditorHeader
        {...{ game, platform, isNew, isSaving, position }}
        total={mappings.length}
        enabled={draft.enabled}
        onEnabled={(enabled) => editor.update({ enabled })}
        onStep={step}
        onClose={close}
      />
      <Sentence
        {...{ draft, isNew, gift, platform, commands }}
        defaultLabel={banner.defaultLabel}
        giftChosen={session.giftChosen}
        pane={session.pane}
        command={editor.command}
        isKeyboard={editor.context.isKeyboard}
        sound={editor.sound}
        bannerName={banner.name}
        bannerShow={banner.show}
        onPick={(part) => (part === 'banner' ? bannerNameField.current?.focus() : editor.showPane(part))}
        onRandom={editor.makeRandom}
      />
      <div ref={body} className={styles.body}>
        <EditorPane key={session.key} editor={editor} lists={props} giftSearch={giftSearch} />
        <BannerRail
          values={banner}
          trigger={draft.trigger}
          enabled={draft.enabled}
          gift={gift}
          backdropUrl={wideArt(game)}
          error={session.bannerError}
          nameField={bannerNameField}
          onName={(bannerName) => editor.editBanner({ bannerName })}
          onShow={(bannerShow) => editor.editBanner({ bannerShow })}
          onMoreOptions={leaveForBanner}
        />
      </div>
      <EditorFooter
        {...{ isNew, isSaving }}
        hint={isNew ? footerHint(editor, target, t) : null}
        error={session.error}
        changes={editor.changeLabels}
        canSave={!isNew || (editor.isTriggerReady && editor.isEventReady)}
        onDelete={opened ? () => setAsksDelete(true) : undefined}
        onCancel={onClose}
        onSave={() => save(onClose)}
      />
      {dialog}
      {asksDelete && opened && (
        <QgConfirm
          title={t('Delete this gift event?')}
          confirmLabel={t('Delete')}
          onClose={() => setAsksDelete(false)}
          onConfirm={() => onDelete(opened.id, (mappings[position + 1] ?? mappings[position - 1])?.id)}
        >
          <p>
            {t(
              "It also leaves your banner. Its gift, event and sound settings are removed. This can't be undone.",
            )}
          </p>
        </QgConfirm>
      )}
    </ModalDialog>
  );
}
