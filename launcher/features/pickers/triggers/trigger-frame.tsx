import type { ComponentProps, ReactNode, RefObject } from 'react';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import styles from './trigger-frame.module.css';
import { TriggerPicker } from './trigger-picker.tsx';

interface Props {
  title: string;
  lede?: string;
  picker: ComponentProps<typeof TriggerPicker>;
  /** The column beside the picker: what the trigger does. */
  children: ReactNode;
  footer: ReactNode;
  initialFocus?: RefObject<HTMLElement | null>;
  onClose: () => void;
}

/** The sheet of a trigger that isn't a gift event: what viewers do, and what comes of it. */
export function TriggerFrame({ title, lede, picker, children, footer, initialFocus, onClose }: Props) {
  return (
    <QuietSheet size="xl" className={styles.sheet} onEscape={onClose} initialFocus={initialFocus}>
      <SheetHeader
        lead={<SheetBadge icon="bolt" tone="accent" />}
        title={title}
        lede={lede}
        onClose={onClose}
      />
      <SheetBody className={styles.columns}>
        <div className={styles.picker}>
          <TriggerPicker {...picker} />
        </div>
        <div className={styles.effect}>{children}</div>
      </SheetBody>
      <SheetFooter>{footer}</SheetFooter>
    </QuietSheet>
  );
}
