import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Keys } from '#launcher/kit/keys.tsx';
import { tabStops } from '#launcher/kit/layers/focus.ts';
import { ModalDialog } from '#launcher/kit/layers/modal-dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './entry-sheet.module.css';

interface Props {
  onClose: () => void;
  className?: string;
  children: ReactNode;
}

/** Something to read above the signed-out screen; a press beside it closes it as well. */
export const EntrySheet = ({ onClose, className, children }: Props) => (
  <ModalDialog
    onDismiss={onClose}
    firstFocus={(dialog) => tabStops(dialog)[0]}
    className={cx(styles.sheet, className)}
    // Only a press that starts outside: a selection of text may end there, and so may a double-click that opened it.
    onMouseDown={(event) => event.target === event.currentTarget && event.detail < 2 && onClose()}
  >
    <div className={styles.content}>{children}</div>
  </ModalDialog>
);

/** The end of a sheet's footer. */
export function EscClose({ onClose }: { onClose: () => void }) {
  const t = useT();
  return (
    <>
      <span className={styles.gap} />
      <Keys keys={['Esc']} />
      <Button onClick={onClose}>{t('Close')}</Button>
    </>
  );
}
