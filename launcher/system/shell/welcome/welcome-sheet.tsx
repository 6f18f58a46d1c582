/*
 * Lays out one welcome sheet with its header, optional body and footer, but only while its step is
 * the active one in the queue. Until then it renders nothing, though it stays mounted and keeps
 * following the queue.
 */
import type { ReactNode, RefObject } from 'react';
import { useId } from 'react';
import type { PopIconName } from '../../../kit/icons/popup-icons.tsx';
import {
  QueueStatus,
  QuietSheet,
  SheetBadge,
  SheetBody,
  SheetFooter,
  SheetHeader,
} from '../../../kit/sheet/sheet.tsx';
import { useT } from '../../../kit/text.ts';
import { useWelcomeStep, welcomeQueueText } from './use-welcome-step.ts';
import type { WelcomeStep } from './welcome-queue.ts';

interface Props {
  steps: readonly WelcomeStep[];
  icon: PopIconName;
  title: string;
  /**
   * Without it the sheet has no description to point to.
   */
  lede?: string;
  /** Leave it out while something is being saved. */
  onEscape?: () => void;
  initialFocus?: RefObject<HTMLElement | null>;
  buttons: ReactNode;
  children?: ReactNode;
}

/** A sheet that comes by itself after sign-in, and waits for its turn. */
export function WelcomeSheet({ steps, icon, title, lede, onEscape, initialFocus, buttons, children }: Props) {
  const t = useT();
  // Gives each sheet its own title and lede ids, so the labels can't point into another one.
  const id = useId();
  const step = useWelcomeStep(steps);
  // Has to come after the hooks, which must run in the same order on every render.
  if (!step.active) return null;
  return (
    <QuietSheet
      size="m"
      labelledBy={`${id}-title`}
      describedBy={lede && `${id}-lede`}
      onEscape={onEscape}
      initialFocus={initialFocus}
    >
      <SheetHeader
        variant="welcome"
        lead={<SheetBadge icon={icon} tone="accent" />}
        title={title}
        titleId={`${id}-title`}
        lede={lede}
        ledeId={`${id}-lede`}
      />
      {children && <SheetBody>{children}</SheetBody>}
      <SheetFooter className={step.total > 1 ? undefined : 'qp-sf--end'}>
        {step.total > 1 && <QueueStatus {...welcomeQueueText(step, t)} />}
        {step.total > 1 && <span className="qp-spacer" />}
        {buttons}
      </SheetFooter>
    </QuietSheet>
  );
}
