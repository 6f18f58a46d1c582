import type { ReactNode, RefObject } from 'react';
import { useRef } from 'react';
import { cx } from '#shared/cx.ts';
import { Button } from '../button.tsx';
import { tabStops } from '../layers/focus.ts';
import { ModalDialog } from '../layers/modal-dialog.tsx';
import { useT } from '../text.ts';
import styles from './dialog.module.css';

interface QgDialogProps {
  title: string;
  onClose: () => void;
  role?: 'dialog' | 'alertdialog';
  initialFocus?: RefObject<HTMLElement | null>;
  className?: string;
  children: ReactNode;
  footer: ReactNode;
}

/** A small dialog that a press beside it closes as well. */
export function QgDialog(props: QgDialogProps) {
  const { title, onClose, role = 'dialog', initialFocus, className, children, footer } = props;
  return (
    <ModalDialog
      onDismiss={onClose}
      firstFocus={(dialog) => initialFocus?.current ?? tabStops(dialog)[0]}
      role={role}
      aria-label={title}
      className={styles.veil}
      // Only a press that starts on the veil: a selection may end there.
      onMouseDown={(event) => event.target === event.currentTarget && onClose()}
    >
      <div className={cx(styles.box, className)}>
        <h2>{title}</h2>
        <div className={styles.body}>{children}</div>
        <footer>{footer}</footer>
      </div>
    </ModalDialog>
  );
}

interface QgConfirmProps {
  title: string;
  children: ReactNode;
  confirmLabel: ReactNode;
  onConfirm: () => void;
  onCancel: () => void;
  /** A way out that loses nothing. */
  primary?: { label: ReactNode; onClick: () => void };
}

export function QgConfirm({ title, children, confirmLabel, onConfirm, onCancel, primary }: QgConfirmProps) {
  const t = useT();
  const cancelRef = useRef<HTMLButtonElement>(null);
  return (
    <QgDialog
      title={title}
      onClose={onCancel}
      role="alertdialog"
      initialFocus={cancelRef}
      footer={
        <>
          <Button ref={cancelRef} onClick={onCancel}>
            {t('Cancel')}
          </Button>
          <Button look="danger" onClick={onConfirm}>
            {confirmLabel}
          </Button>
          {primary && (
            <Button look="primary" onClick={primary.onClick}>
              {primary.label}
            </Button>
          )}
        </>
      }
    >
      {children}
    </QgDialog>
  );
}
