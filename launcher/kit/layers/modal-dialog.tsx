import type { DialogHTMLAttributes, ReactNode } from 'react';
import { createContext, useContext, useId } from 'react';
import { createPortal } from 'react-dom';
import type { ModalOptions } from './use-modal-dialog.ts';
import { useModalDialog } from './use-modal-dialog.ts';

type Part = 'title' | 'lede' | 'body';

const DialogId = createContext<string | undefined>(undefined);

/** The id by which the dialog around it refers to one of its parts. */
export function useDialogPart(part: Part): string | undefined {
  const id = useContext(DialogId);
  return id && `${id}-${part}`;
}

interface TextProps {
  className?: string;
  children: ReactNode;
}

/** Names the dialog that it stands in. */
export const DialogTitle = (props: TextProps) => <h2 id={useDialogPart('title')} {...props} />;

export const DialogLede = (props: TextProps) => <p id={useDialogPart('lede')} {...props} />;

interface Props extends ModalOptions, DialogHTMLAttributes<HTMLDialogElement> {
  /** What a screen reader says after the name. */
  describedBy?: Part;
}

/** The base of every dialog. Portalled to the body, so that no page's styles apply to it. */
export function ModalDialog(props: Props): ReactNode {
  const { onDismiss, onBackdrop, firstFocus, describedBy, children, ...attributes } = props;
  const ref = useModalDialog({ onDismiss, onBackdrop, firstFocus });
  const id = useId();
  return createPortal(
    <dialog
      ref={ref}
      aria-modal="true"
      aria-labelledby={attributes['aria-label'] ? undefined : `${id}-title`}
      aria-describedby={describedBy && `${id}-${describedBy}`}
      {...attributes}
    >
      <DialogId value={id}>{children}</DialogId>
    </dialog>,
    document.body,
  );
}
