/*
 * Builds two small dialogs on `QuietSheet`: a question with confirm and cancel buttons, and a
 * closing message with a single button. Neither holds any open state; both report the choice
 * through callbacks, and the parent unmounts them. For a question, the parent sets `pending` while
 * the action runs, which locks the dialog, and passes `error` if it fails, so the user can try
 * again or cancel in the same place.
 */
import type { ReactNode } from 'react';
import { useRef } from 'react';
import { Button } from '../button.tsx';
import { ErrorLine } from '../error-line.tsx';
import type { PopIconName } from '../icons/popup-icons.tsx';
import { singlePress } from '../single-press.ts';
import { useT } from '../text.ts';
import type { SheetSize, SheetTone } from './sheet.tsx';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from './sheet.tsx';

interface QuietConfirmProps {
  icon: PopIconName;
  tone?: SheetTone;
  title: ReactNode;
  lede?: ReactNode;
  /**
   * The main text. When present, it also becomes the dialog's description for screen readers.
   */
  children?: ReactNode;
  confirmLabel: ReactNode;
  /** Says what is happening while `pending`. */
  pendingLabel?: ReactNode;
  /**
   * Runs through `singlePress`, so the second press of the double-click that opened the question
   * doesn't answer it.
   */
  onConfirm: () => void;
  /**
   * Runs for the cancel button and for Escape, but for neither while `pending`.
   */
  onCancel: () => void;
  cancelLabel?: ReactNode;
  danger?: boolean;
  /**
   * Disables both buttons, marks the confirm button busy, and takes away the Escape handler, so
   * the question stays until the action has ended.
   */
  pending?: boolean;
  /**
   * Blocks the confirm button alone, for instance until a field is filled in; cancelling stays
   * possible.
   */
  confirmDisabled?: boolean;
  /**
   * Shown below `children`. Without them it still opens a body of its own, but isn't set as the
   * dialog's description.
   */
  error?: ReactNode;
  size?: SheetSize;
  /** Shown at the start of the footer, away from the buttons. */
  footerStart?: ReactNode;
  /** Shown just before the cancel button. */
  extra?: ReactNode;
  /**
   * Removes just the button: Escape still calls `onCancel`.
   */
  noCancel?: boolean;
  hideConfirm?: boolean;
  /** False for a question that isn't urgent. */
  alert?: boolean;
}

/** Asks for confirmation, and shows the action's progress. The parent closes it. */
export function QuietConfirm(props: QuietConfirmProps) {
  const {
    icon,
    tone,
    title,
    lede,
    children,
    error,
    pending = false,
    danger,
    size = 's',
    alert = true,
  } = props;
  const { confirmLabel, pendingLabel, confirmDisabled, onConfirm, onCancel, cancelLabel } = props;
  const { footerStart, extra, noCancel, hideConfirm } = props;
  const t = useT();
  // Cancel gets the first focus, so pressing Enter at once doesn't confirm. With `noCancel` the
  // ref stays null, and `QuietSheet` focuses the dialog itself.
  const cancelRef = useRef<HTMLButtonElement>(null);
  return (
    <QuietSheet
      size={size}
      role={alert ? 'alertdialog' : undefined}
      describedBy={children ? 'body' : undefined}
      onEscape={pending ? undefined : onCancel}
      initialFocus={cancelRef}
    >
      <SheetHeader lead={<SheetBadge icon={icon} tone={tone} />} title={title} lede={lede} />
      {(children || error) && (
        <SheetBody>
          {children}
          <ErrorLine className={children ? 'qp-error' : undefined}>{error}</ErrorLine>
        </SheetBody>
      )}
      <SheetFooter className={footerStart ? undefined : 'qp-sf--end'}>
        {footerStart}
        {footerStart && <span className="qp-spacer" />}
        {extra}
        {!noCancel && (
          <Button ref={cancelRef} look="quiet" disabled={pending} onClick={onCancel}>
            {cancelLabel ?? t('Cancel')}
          </Button>
        )}
        {!hideConfirm && (
          <Button
            look={danger ? 'danger' : 'primary'}
            disabled={pending || confirmDisabled}
            busy={pending}
            onClick={singlePress(onConfirm)}
          >
            {pending ? (pendingLabel ?? confirmLabel) : confirmLabel}
          </Button>
        )}
      </SheetFooter>
    </QuietSheet>
  );
}

interface QuietDoneProps {
  title: ReactNode;
  children?: ReactNode;
  /**
   * Runs for the button and for Escape, so there is no way to tell the two apart.
   */
  onDone: () => void;
  doneLabel?: ReactNode;
  icon?: PopIconName;
  tone?: SheetTone;
  size?: SheetSize;
}

/**
 * Tells the user that something has finished. There is nothing to wait for or refuse, so Escape is
 * never blocked.
 */
export function QuietDone(props: QuietDoneProps) {
  const { title, children, onDone, doneLabel, icon = 'check', tone = 'success', size = 's' } = props;
  const t = useT();
  // Puts the first focus on the only button, so that Enter is enough to close the message.
  const doneRef = useRef<HTMLButtonElement>(null);
  return (
    <QuietSheet
      size={size}
      describedBy={children ? 'body' : undefined}
      onEscape={onDone}
      initialFocus={doneRef}
    >
      <SheetHeader lead={<SheetBadge icon={icon} tone={tone} />} title={title} />
      {children && <SheetBody>{children}</SheetBody>}
      <SheetFooter className="qp-sf--end">
        <Button ref={doneRef} look="primary" onClick={onDone}>
          {doneLabel ?? t('Done')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
