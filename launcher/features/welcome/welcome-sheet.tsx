import type { ReactNode, RefObject } from 'react';
import { QueueStatus, QuietSheet, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import { welcomeQueueText } from './use-welcome-step.ts';
import type { WelcomeStepView } from './welcome-queue.ts';

interface Props {
  /** Its place among the sheets that are due together. */
  queue: WelcomeStepView;
  lead: ReactNode;
  title: string;
  lede?: string;
  /** Leave it out while something is being saved. */
  onEscape?: () => void;
  initialFocus?: RefObject<HTMLElement | null>;
  buttons: ReactNode;
  children?: ReactNode;
}

/** A sheet that comes by itself after sign-in. Its owner shows it when it is its turn. */
export function WelcomeSheet(props: Props) {
  const { queue, lead, title, lede, onEscape, initialFocus, buttons, children } = props;
  const t = useT();
  return (
    <QuietSheet
      size="m"
      describedBy={lede ? 'lede' : undefined}
      onEscape={onEscape}
      initialFocus={initialFocus}
    >
      <SheetHeader variant="welcome" lead={lead} title={title} lede={lede} />
      {children && <SheetBody>{children}</SheetBody>}
      <SheetFooter>
        {queue.total > 1 && <QueueStatus {...welcomeQueueText(queue, t)} />}
        {buttons}
      </SheetFooter>
    </QuietSheet>
  );
}
