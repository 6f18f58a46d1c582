import type { ReactNode, RefObject } from 'react';
import { useEffect, useRef, useState } from 'react';
import { cx } from '#shared/cx.ts';
import { Button } from '../button.tsx';
import { focusOn, tabStops } from '../layers/focus.ts';
import { ModalDialog } from '../layers/modal-dialog.tsx';
import { singlePress } from '../single-press.ts';
import { useT } from '../text.ts';
import { useIsMounted } from '../use-is-mounted.ts';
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

/** A small dialog that also closes on a backdrop click. */
export function QgDialog(props: QgDialogProps) {
  const { title, onClose, role = 'dialog', initialFocus, className, children, footer } = props;
  return (
    <ModalDialog
      onDismiss={onClose}
      firstFocus={(dialog) => initialFocus?.current ?? tabStops(dialog)[0]}
      role={role}
      aria-label={title}
      className={styles.veil}
      // On mouse down, not click: a text selection may end on the backdrop. So may a double-click that opened the dialog.
      onMouseDown={(event) => event.target === event.currentTarget && event.detail < 2 && onClose()}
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
  confirmIcon?: ReactNode;
  /** While the question still lacks what the streamer needs to answer it. */
  confirmDisabled?: boolean;
  cancelLabel?: ReactNode;
  /**
   * While a promise that it returns is pending, the dialog is busy. It can be left meanwhile, and the work goes on, so
   * that reports its own failure.
   */
  onConfirm: () => unknown;
  onClose: () => void;
  /** Once that promise is fulfilled, unless the dialog was left; otherwise `onClose` closes it then. */
  onDone?: () => void;
  /** A way out that loses nothing. */
  primary?: { label: ReactNode; onClick: () => void };
}

export function QgConfirm(props: QgConfirmProps) {
  const { title, children, confirmLabel, confirmIcon, cancelLabel, onConfirm, onClose, primary } = props;
  const { onDone = onClose } = props;
  const t = useT();
  const isOpen = useIsMounted();
  const cancelRef = useRef<HTMLButtonElement>(null);
  const [isBusy, setBusy] = useState(false);
  // A disabled button loses the focus, and a held key would press the next one.
  useEffect(() => {
    focusOn(isBusy ? cancelRef.current?.closest('dialog') : cancelRef.current);
  }, [isBusy]);

  function confirm(): void {
    const running = onConfirm();
    if (!(running instanceof Promise)) return;
    setBusy(true);
    const settle = () => setBusy(false);
    running.then(() => isOpen() && onDone()).then(settle, settle);
  }

  return (
    <QgDialog
      title={title}
      onClose={onClose}
      role="alertdialog"
      initialFocus={cancelRef}
      footer={
        <>
          <Button ref={cancelRef} onClick={onClose}>
            {cancelLabel ?? t('Cancel')}
          </Button>
          <Button
            look="danger"
            icon={confirmIcon}
            busy={isBusy}
            disabled={isBusy || props.confirmDisabled}
            onClick={singlePress(confirm)}
          >
            {confirmLabel}
          </Button>
          {primary && (
            <Button look="primary" disabled={isBusy} onClick={primary.onClick}>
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
