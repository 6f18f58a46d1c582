/*
 * Shows titled content in a dialog whose look follows the classes on the root element. With either
 * class set it is built from the sheet parts; otherwise it is drawn with the classic overlay,
 * which also stops the page behind from scrolling. Both looks stay open while mounted and ask to
 * be closed through `onClose`, so the parent has to unmount them.
 */
import type { ReactNode } from 'react';
import { useLayoutEffect } from 'react';
import type { PopIconName } from '../icons/popup-icons.tsx';
import { DialogTitle, ModalDialog } from '../layers/modal-dialog.tsx';
import { useQuietPopups } from '../root-class.ts';
import { useT } from '../text.ts';
import './classic-modal.css';
import type { SheetSize, SheetTone } from './sheet.tsx';
import { QuietSheet, SheetBadge, SheetBody, SheetHeader } from './sheet.tsx';

interface ModalProps {
  title: ReactNode;
  onClose: () => void;
  children: ReactNode;
}

/** A dialog that takes the look of the current screen. */
export function Modal(props: ModalProps) {
  // The two looks are different components. If the root class changes while a dialog is open,
  // React mounts the other one afresh, and any state inside `children` is lost.
  return useQuietPopups() ? <QuietModal {...props} /> : <ClassicModal {...props} />;
}

type QuietModalProps = ModalProps & {
  quiet?: { size?: SheetSize; icon?: PopIconName; tone?: SheetTone };
};

function QuietModal({ title, onClose, children, quiet = {} }: QuietModalProps) {
  const { size = 'm', icon, tone } = quiet;
  return (
    <QuietSheet size={size} onEscape={onClose} className="qp-legacy">
      <SheetHeader lead={icon && <SheetBadge icon={icon} tone={tone} />} title={title} onClose={onClose} />
      <SheetBody>{children}</SheetBody>
    </QuietSheet>
  );
}

/** The look outside the signed-in shell and the sign-in screens, where no dialog opens today. */
export function ClassicModal({ title, onClose, children }: ModalProps) {
  const t = useT();

  // Runs before the browser paints, so the page's scrollbar isn't seen beside the open dialog.
  useLayoutEffect(() => {
    const { style } = document.body;
    // Remembers the inline value instead of assuming it was empty. A second dialog opened over the
    // first finds "hidden" here, and puts that back when it closes.
    const before = style.overflow;
    style.overflow = 'hidden';
    return () => {
      style.overflow = before;
    };
  }, []);

  // The overlay is the dialog element and the box lies inside it, so a click in the box bubbles up
  // with another target and doesn't close anything. The box takes the first focus, so a stray
  // Enter doesn't press the close button.
  return (
    <ModalDialog
      onDismiss={onClose}
      firstFocus={(dialog) => dialog.querySelector<HTMLElement>('.modal-container')}
      className="modal-overlay"
      onClick={(event) => event.target === event.currentTarget && onClose()}
      onKeyDown={(event) => {
        // Keys typed in the content bubble up to here too. Without the target check, a space in a
        // text field would close the dialog.
        if (event.target === event.currentTarget && (event.key === 'Enter' || event.key === ' ')) onClose();
      }}
    >
      <div className="modal-container" tabIndex={-1}>
        <header className="modal-header">
          <DialogTitle className="modal-title">{title}</DialogTitle>
          <button type="button" className="modal-close" aria-label={t('Close')} onClick={onClose}>
            ×
          </button>
        </header>
        <div className="modal-body">{children}</div>
      </div>
    </ModalDialog>
  );
}
