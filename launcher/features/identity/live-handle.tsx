import { useSetLiveHandle } from '#launcher/data/live.ts';
import type { LiveIdentity } from '#shared/account/account.ts';
import { useWelcomeStep } from '../welcome/use-welcome-step.ts';
import { QuietHandleFirst } from './handle-first.tsx';

export interface LiveHandleModalProps {
  onComplete: (identity: LiveIdentity) => void;
  onSkip: () => void;
  onOpenSettings: () => void;
}

/** Asks as whom the streamer goes live. */
export function LiveHandleModal({ onComplete, onSkip }: LiveHandleModalProps) {
  const queue = useWelcomeStep(['account']);
  const { mutateAsync } = useSetLiveHandle();
  if (!queue.active) return null;
  return (
    <QuietHandleFirst
      queue={queue}
      onSave={async (identity) => onComplete(await mutateAsync(identity))}
      onLater={onSkip}
    />
  );
}
