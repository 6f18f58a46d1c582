import type { DialogHTMLAttributes, ReactNode } from 'react';
import { createPortal } from 'react-dom';
import type { ModalOptions } from './use-modal-dialog.ts';
import { useModalDialog } from './use-modal-dialog.ts';

type Props = ModalOptions & DialogHTMLAttributes<HTMLDialogElement>;

/** The element under every dialog. It hangs from the body, so that no page's styles reach into it. */
export function ModalDialog({ onDismiss, firstFocus, ...attributes }: Props): ReactNode {
  const ref = useModalDialog({ onDismiss, firstFocus });
  return createPortal(<dialog ref={ref} aria-modal="true" {...attributes} />, document.body);
}
