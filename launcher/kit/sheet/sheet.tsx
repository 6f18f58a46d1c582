import type { CSSProperties, ReactNode, RefObject } from 'react';
import { cx } from '#shared/cx.ts';
import type { PopIconName } from '../icons/popup-icons.tsx';
import { PopIcon } from '../icons/popup-icons.tsx';
import { DialogLede, DialogTitle, ModalDialog, useDialogPart } from '../layers/modal-dialog.tsx';
import { Rich } from '../rich-text.tsx';
import { useT } from '../text.ts';
import './sheet.css';

export type SheetSize = 's' | 'm' | 'l' | 'xl';
export type SheetTone = 'neutral' | 'accent' | 'danger' | 'success' | 'warning';

interface QuietSheetProps {
  size: SheetSize;
  role?: string;
  /** What a screen reader says after the name. */
  describedBy?: 'lede' | 'body';
  /** The accessible name, when there is no `SheetHeader` or `DialogTitle`. */
  label?: string;
  /** Omit it to block closing while something runs. */
  onEscape?: () => void;
  /** A press beside the sheet; without it, that does nothing. */
  onBackdrop?: () => void;
  initialFocus?: RefObject<HTMLElement | null>;
  className?: string;
  style?: CSSProperties;
  children: ReactNode;
}

/** Open while mounted; restores the focus on unmount. */
export function QuietSheet(props: QuietSheetProps) {
  const { size, role, describedBy, label, onEscape, initialFocus, className, style, children } = props;
  return (
    <ModalDialog
      onDismiss={onEscape}
      onBackdrop={props.onBackdrop}
      firstFocus={(dialog) => initialFocus?.current ?? dialog}
      className={cx('qp-sheet', `qp-${size}`, className)}
      style={style}
      role={role === 'alertdialog' ? role : undefined}
      describedBy={describedBy}
      aria-label={label}
      tabIndex={-1}
    >
      {children}
    </ModalDialog>
  );
}

interface SheetHeaderProps {
  /** "welcome" and "calm" have a large emblem, for sheets that open unprompted. */
  variant?: 'plain' | 'welcome' | 'calm';
  lead?: ReactNode;
  title: ReactNode;
  lede?: ReactNode;
  tools?: ReactNode;
  onClose?: () => void;
  closeLabel?: string;
}

export function SheetHeader(props: SheetHeaderProps) {
  const { variant = 'plain', lead, title, lede, tools, onClose, closeLabel } = props;
  const isLarge = variant !== 'plain';
  const look = cx(
    'qp-sh',
    isLarge && 'qp-sh--welcome',
    variant === 'calm' && 'qp-sh--calm',
    isLarge && !lede && 'qp-sh--bare',
    !lede && 'qp-sh--nolede',
  );
  return (
    <>
      <header className={look}>
        {lead}
        <div className="qp-sh-text">
          <DialogTitle>{title}</DialogTitle>
          {lede && <DialogLede>{lede}</DialogLede>}
        </div>
        {tools && <div className="qp-sh-tools">{tools}</div>}
        {onClose && <CloseButton onClick={onClose} label={closeLabel} />}
      </header>
      {isLarge && <div className="qp-rule" />}
    </>
  );
}

interface PartProps {
  className?: string;
  children: ReactNode;
}

export const SheetBody = ({ className, children }: PartProps) => (
  <div id={useDialogPart('body')} className={cx('qp-sb', className)}>
    {children}
  </div>
);

/** One primary button at the end; a hint or a `QueueStatus` may stand before the buttons. */
export const SheetFooter = ({ className, children }: PartProps) => (
  <footer className={cx('qp-sf', className)}>{children}</footer>
);

export const SheetBadge = ({ icon, tone = 'neutral' }: { icon: PopIconName; tone?: SheetTone }) => (
  <span className={cx('qp-badge', `qp-badge--${tone}`)} aria-hidden>
    <PopIcon name={icon} />
  </span>
);

export function CloseButton({ onClick, label }: { onClick: () => void; label?: string }) {
  const t = useT();
  return (
    <button type="button" className="qp-iconbtn qp-close" aria-label={label ?? t('Close')} onClick={onClick}>
      <PopIcon name="x" />
    </button>
  );
}

/** A sheet's position in a queue of sheets. Text between `**` is bold. */
export const QueueStatus = ({ position, total, text }: { position: number; total: number; text: string }) => (
  <div className="qp-queue">
    <span className="qp-dots" aria-hidden>
      {Array.from({ length: total }, (_, index) => index + 1).map((step) => (
        <i
          key={step}
          className={cx(step < position && 'qp-done', step === position && 'qp-on') || undefined}
        />
      ))}
    </span>
    <span className="qp-queue-tx">
      <Rich text={text} />
    </span>
  </div>
);
