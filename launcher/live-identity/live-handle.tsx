/*
 * Shows a welcome sheet whose single step is the account. It holds no state: Escape and its one
 * button, Later, both call the caller's onSkip, so that taking the sheet away is up to the caller.
 */
import type { LiveIdentity } from '#shared/account.ts';
import { Button } from '../kit/button.tsx';
import { useT } from '../kit/text.ts';
import { WelcomeSheet } from '../system/shell/welcome/welcome-sheet.tsx';

export interface LiveHandleModalProps {
  onComplete: (identity: LiveIdentity) => void;
  onSkip: () => void;
  onOpenSettings: () => void;
}

/** Asks as whom the streamer goes live. */
export function LiveHandleModal({ onSkip }: LiveHandleModalProps) {
  const t = useT();
  return (
    <WelcomeSheet
      steps={['account']}
      icon="edit"
      title={t('Your username')}
      lede={t('Choosing it comes with one of the next updates.')}
      onEscape={onSkip}
      buttons={<Button onClick={onSkip}>{t('Later')}</Button>}
    />
  );
}
