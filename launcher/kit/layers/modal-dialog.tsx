import type { DialogHTMLAttributes, ReactNode } from 'react';
import { createPortal } from 'react-dom';
import type { ModalOptions } from './use-modal-dialog.ts';
import { useModalDialog } from './use-modal-dialog.ts';

type Props = ModalOptions & DialogHTMLAttributes<HTMLDialogElement>;

/** The base of every dialog. Portalled to the body, so that no page's styles apply to it. */
export function ModalDialog({ onDismiss, onBackdrop, firstFocus, ...attributes }: Props): ReactNode {
  const ref = useModalDialog({ onDismiss, onBackdrop, firstFocus });
  return createPortal(<dialog ref={ref} aria-modal="true" {...attributes} />, document.body);
}
