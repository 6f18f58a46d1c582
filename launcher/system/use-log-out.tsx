import type { ReactNode } from 'react';
import { useEffect, useEffectEvent, useState } from 'react';
import { saveNow, unsaved } from '#launcher/data/saving/lanes.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { useT } from '#launcher/kit/text.ts';

/** A save mostly arrives sooner, and nobody has to be asked. */
const PATIENCE_MS = 1000;

/** Waits for the last saves. Asks when they are late or fail, and goes on by itself once they have arrived after all. */
function LastSaves({ onLeave, onStay }: { onLeave: () => void; onStay: () => void }) {
  const t = useT();
  const isSaved = useObservable(unsaved).size === 0;
  const [isAsking, setAsking] = useState(false);
  const leave = useEffectEvent(onLeave);
  useEffect(() => {
    if (isSaved) leave();
  }, [isSaved]);
  useEffect(() => {
    const timer = setTimeout(setAsking, PATIENCE_MS, true);
    return () => clearTimeout(timer);
  }, []);
  return (
    isAsking && (
      <QgConfirm
        title={t('Discard your changes?')}
        cancelLabel={t('Keep editing')}
        confirmLabel={t('Log Out')}
        onConfirm={onLeave}
        onClose={onStay}
      >
        {t("Your changes aren't saved yet.")}
      </QgConfirm>
    )
  );
}

/**
 * Logs out once all edits are saved, or when the streamer gives them up. During a stream it asks first: a log-out ends the
 * LIVE connection. Place the `question` once.
 */
export function useLogOut(
  onLogout: () => void,
  isStreaming: boolean,
): { logOut: () => void; question: ReactNode } {
  const t = useT();
  const [step, setStep] = useState<'asking' | 'leaving' | null>(null);
  const stay = () => setStep(null);
  return {
    logOut() {
      saveNow();
      setStep(isStreaming ? 'asking' : 'leaving');
    },
    question:
      step === 'asking' ? (
        <QgConfirm
          title={t('Log Out')}
          confirmLabel={t('Log Out')}
          onConfirm={() => setStep('leaving')}
          onClose={stay}
        >
          {t('Quitting ends your LIVE connection and stops gifts.')}
        </QgConfirm>
      ) : (
        step === 'leaving' && <LastSaves onLeave={onLogout} onStay={stay} />
      ),
  };
}
