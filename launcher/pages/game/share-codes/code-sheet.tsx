/*
 * Frames the sheets for sharing and importing codes. The quiet-popups setting picks one of two
 * frames that take the same props; they are different component types, so a switch while open
 * remounts the content and loses its local state.
 */
import type { ReactNode, RefObject } from 'react';
import { useEffect } from 'react';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { Modal } from '#launcher/kit/sheet/modal.tsx';
import type { SheetSize } from '#launcher/kit/sheet/sheet.tsx';
import { QuietSheet, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import styles from './share-codes.module.css';

interface Props {
  size?: SheetSize;
  badge: ReactNode;
  title: string;
  lede?: string;
  initialFocus?: RefObject<HTMLElement | null>;
  onClose: () => void;
  /** Keeps Escape from closing the sheet: its outcome would go unseen. */
  isBusy?: boolean;
  children: ReactNode;
}

/** The frame of the share and import sheets, in the look that the window has. */
export function CodeSheet(props: Props) {
  return useQuietPopups() ? <QuietFrame {...props} /> : <ClassicFrame {...props} />;
}

/**
 * While busy, only Escape is withheld; the header still gets onClose.
 */
function QuietFrame({ size = 'm', badge, title, lede, initialFocus, onClose, isBusy, children }: Props) {
  return (
    <QuietSheet size={size} onEscape={isBusy ? undefined : onClose} initialFocus={initialFocus}>
      <SheetHeader lead={badge} {...{ title, lede, onClose }} />
      {children}
    </QuietSheet>
  );
}

function ClassicFrame({ title, lede, initialFocus, onClose, children }: Props) {
  // Modal gets no initialFocus here, so the effect sets it after mounting, when the ref is filled.
  // A ref with nothing attached moves no focus.
  useEffect(() => initialFocus?.current?.focus(), [initialFocus]);
  return (
    <Modal title={title} onClose={onClose}>
      <div className={styles.classic}>
        {lede && <p>{lede}</p>}
        {children}
      </div>
    </Modal>
  );
}
