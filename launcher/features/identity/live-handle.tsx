/*
 * Picks the view that asks for a username and gives it a save that reports back. Without quiet
 * popups it is the classic modal; with them, an account that has a handle gets the editor sheet
 * and any other gets the first-time step. The views share one onSave, which stores the identity
 * and then calls onComplete.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { authOpts, primaryLiveIdentity } from '#launcher/data/account.ts';
import { useLiveStatus, useSetLiveHandle } from '#launcher/data/live.ts';
import { DialogTitle } from '#launcher/kit/layers/modal-dialog.tsx';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { QuietSheet } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LiveIdentity } from '#shared/account/account.ts';
import { useWelcomeStep } from '../welcome/use-welcome-step.ts';
import { ClassicLiveHandleModal } from './classic-handle.tsx';
import { QuietHandleFirst } from './handle-first.tsx';
import { HandleForm } from './handle-form.tsx';

export interface LiveHandleModalProps {
  onComplete: (identity: LiveIdentity) => void;
  onSkip: () => void;
  onOpenSettings: () => void;
}

/**
 * Views receive a save they can await in place of onComplete, so they can show progress and
 * failures themselves.
 */
interface ViewProps extends Omit<LiveHandleModalProps, 'onComplete'> {
  onSave: (identity: LiveIdentity) => Promise<void>;
}

/** Asks as whom the streamer goes live. */
export function LiveHandleModal({ onComplete, ...props }: LiveHandleModalProps) {
  const { data: account } = useQuery(authOpts.me);
  // A save must not turn the first sheet into the editor.
  const [current] = useState(() => primaryLiveIdentity(account?.liveIdentities ?? []));
  const { mutateAsync } = useSetLiveHandle();
  const view: ViewProps = {
    ...props,
    // onComplete gets the identity from the answer, not the one typed. If the mutation rejects,
    // onComplete isn't called and the rejection reaches the view.
    onSave: async (identity) => onComplete((await mutateAsync(identity)).identity),
  };
  if (!useQuietPopups()) return <ClassicLiveHandleModal {...view} />;
  return current?.handle ? <QuietHandleEdit {...view} current={current} /> : <FirstHandle {...view} />;
}

function FirstHandle({ onSave, onSkip }: ViewProps) {
  // Nothing is rendered until the queue makes this step active.
  const queue = useWelcomeStep(['account']);
  return queue.active && <QuietHandleFirst queue={queue} onSave={onSave} onLater={onSkip} />;
}

/** The top bar's own editor, in a sheet. */
function QuietHandleEdit({ current, onSave, onSkip, onOpenSettings }: ViewProps & { current: LiveIdentity }) {
  const t = useT();
  // A status that hasn't arrived counts as disconnected and leaves the form editable. Any state
  // other than disconnected locks it.
  const state = useLiveStatus().data?.state ?? 'disconnected';
  return (
    <QuietSheet size="s" onEscape={onSkip} onBackdrop={onSkip}>
      <DialogTitle className="visually-hidden">{t('Username')}</DialogTitle>
      <HandleForm
        {...current}
        locked={state !== 'disconnected'}
        onSave={onSave}
        onCancel={onSkip}
        onOpenSettings={onOpenSettings}
      />
    </QuietSheet>
  );
}
