import type { ReactNode, RefObject } from 'react';
import { useRef } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './link-guide.module.css';
import type { GuideArea } from './preferences.ts';
import { useCopyGuideHidden } from './preferences.ts';

interface LinkGuideProps {
  title: string;
  lede: string;
  isCopied?: boolean;
  size?: 'm' | 'l';
  onClose: () => void;
  /** Where Escape does something other than close. */
  onEscape?: () => void;
  onBackdrop?: () => void;
  /** The guide's main button, where that isn't "Done". */
  initialFocus?: RefObject<HTMLElement | null>;
  /** The parts of `guide-parts.tsx`, in the page's order. */
  children: ReactNode;
  footer: {
    /** Whose "Don't show again" it is. */
    area: GuideArea;
    hideLabel?: string;
    start?: ReactNode;
    /** Stands before "Done". */
    action?: ReactNode;
    /** A question that takes the place of all that. */
    question?: ReactNode;
    doneRef?: RefObject<HTMLButtonElement | null>;
  };
}

/** The sheet that tells how a link gets into a streaming program. */
export function LinkGuide(props: LinkGuideProps) {
  const { title, lede, isCopied, size = 'm', onClose, onEscape = onClose, onBackdrop, initialFocus } = props;
  const t = useT();
  const ownDoneRef = useRef<HTMLButtonElement>(null);
  const { area, hideLabel, start, action, question, doneRef = ownDoneRef } = props.footer;
  const [isHidden, setHidden] = useCopyGuideHidden(area);
  return (
    <QuietSheet
      size={size}
      describedBy="lede"
      onEscape={onEscape}
      onBackdrop={onBackdrop}
      initialFocus={initialFocus ?? doneRef}
    >
      <SheetHeader
        lead={<SheetBadge icon="link" tone={isCopied ? 'success' : 'accent'} />}
        title={title}
        lede={lede}
        onClose={onClose}
      />
      <SheetBody className={styles.body}>{props.children}</SheetBody>
      <SheetFooter className={styles.footer}>
        {question || (
          <>
            {start && <div className={styles.start}>{start}</div>}
            <Checkbox on={isHidden} onChange={setHidden}>
              {hideLabel ?? t("Don't show again")}
            </Checkbox>
            {action}
            <Button ref={doneRef} look={initialFocus ? 'secondary' : 'primary'} onClick={onClose}>
              {t('Done')}
            </Button>
          </>
        )}
      </SheetFooter>
    </QuietSheet>
  );
}
