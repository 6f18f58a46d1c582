import type { ReactNode, RefObject } from 'react';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import type { PopIconName } from '#launcher/kit/icons/popup-icons.tsx';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import styles from './lucky-sheet.module.css';

interface Props {
  title: string;
  icon: PopIconName;
  /** "columns": a picker beside a column of fields. "list": one list that scrolls by itself. */
  layout: 'form' | 'columns' | 'list';
  error?: string | null;
  buttons: ReactNode;
  initialFocus?: RefObject<HTMLElement | null>;
  onClose: () => void;
  children: ReactNode;
}

/** The frame of this page's editors. */
export function LuckySheet({ title, icon, layout, error, buttons, initialFocus, onClose, children }: Props) {
  return (
    <QuietSheet size={layout === 'form' ? 'm' : 'l'} onEscape={onClose} initialFocus={initialFocus}>
      <SheetHeader lead={<SheetBadge icon={icon} tone="accent" />} title={title} onClose={onClose} />
      <SheetBody className={styles[layout]}>{children}</SheetBody>
      <SheetFooter>
        <SheetError>{error}</SheetError>
        {buttons}
      </SheetFooter>
    </QuietSheet>
  );
}

/** Stands in a footer, before the buttons. */
export const SheetError = ({ children }: { children: ReactNode }) => (
  <ErrorLine className={styles.error}>{children}</ErrorLine>
);

export const SheetColumn = ({ children }: { children: ReactNode }) => (
  <div className={styles.column}>{children}</div>
);
