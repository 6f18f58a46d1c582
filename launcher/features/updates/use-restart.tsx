/*
 * Leads a restart through up to two questions before the update is installed. The unsent text
 * comes first; once that is confirmed, or there is none, a running stream raises the second
 * question, and without a stream the install starts at once. The caller renders the one
 * `question`, which holds whichever is due.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { useInstallUpdate } from '#launcher/data/system.ts';
import { useUnsentQuestion } from '#launcher/features/support/use-unsent-question.tsx';
import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { useT } from '#launcher/kit/text.ts';

/**
 * Restarts into the new version. It asks first when that loses an unsent text, and during a stream: until the application
 * is back, gifts do nothing.
 */
export function useRestart(isStreaming: boolean): { restart: () => void; question: ReactNode } {
  const t = useT();
  const { mutate: install } = useInstallUpdate();
  const [isAsking, setAsking] = useState(false);
  const close = () => setAsking(false);
  const words = {
    title: t('Restart to update'),
    body: t('The app restarts into the new version. This unsent text will be lost:'),
    confirmLabel: t('Restart now'),
  };
  // The unsent question clears itself before it runs this, so the two dialogs follow each other.
  // Cancelling either one installs nothing.
  const unsent = useUnsentQuestion(words, () => (isStreaming ? setAsking(true) : install()));
  return {
    restart: unsent.start,
    question: isAsking ? (
      <QuietConfirm
        icon="refresh"
        tone="warning"
        title={t("Restart while you're LIVE?")}
        lede={t('Gifts stop reaching your game until Kelvori is open again and you press Go LIVE.')}
        confirmLabel={t('Restart now')}
        cancelLabel={t('Later')}
        onConfirm={() => {
          close();
          install();
        }}
        onCancel={close}
        danger
      />
    ) : (
      unsent.question
    ),
  };
}
