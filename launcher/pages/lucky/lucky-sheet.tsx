import type { ReactNode, RefObject } from 'react';
import type { PopIconName } from '#launcher/kit/icons/popup-icons.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { cx } from '#shared/cx.ts';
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
        {error && <SheetError text={error} />}
        {buttons}
      </SheetFooter>
    </QuietSheet>
  );
}

/** Stands in a footer, before the buttons. */
export const SheetError = ({ text }: { text: string }) => (
  <p className={cx('qp-error', styles.error)} role="alert">
    <PopIcon name="warn" />
    {text}
  </p>
);

export const SheetColumn = ({ children }: { children: ReactNode }) => (
  <div className={styles.column}>{children}</div>
);
