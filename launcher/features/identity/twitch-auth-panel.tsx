/*
 * Shows where the Twitch sign-in stands and offers the action that fits. The status and the
 * actions come from useTwitchAuth; the panel keeps no state of its own. A connected account can be
 * disconnected, a pending one shows the code to enter, and other states show a button that starts
 * the sign-in.
 */
import { useTwitchAuth } from '#launcher/data/twitch-auth.ts';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { TwitchAuthStatus } from '#shared/live/twitch-account.ts';
import styles from './platforms.module.css';

/**
 * Gives undefined for a state that is no failure, such as disconnected. Only the error state
 * carries a message of its own.
 */
function failureOf(status: TwitchAuthStatus, t: Translate): string | undefined {
  if (status.state === 'denied') return t('Authorization was denied.');
  if (status.state === 'expired') return t('The code expired before it was approved.');
  return status.state === 'error' ? status.message : undefined;
}

function SignIn() {
  const t = useT();
  const { status, startError, isBusy, connect, disconnect } = useTwitchAuth();
  if (status.state === 'connected')
    return (
      <p className={styles.connected}>
        {t('Connected as {name}', { name: status.login || 'Twitch' })}
        <Button disabled={isBusy} onClick={disconnect}>
          {t('Disconnect')}
        </Button>
      </p>
    );
  // No button is offered here: the view changes when the hook reports another status.
  if (status.state === 'pending')
    return (
      <>
        <p>{t('Enter this code at {url} to approve access:', { url: status.verificationUri })}</p>
        <code className={styles.code}>{status.userCode}</code>
        <p role="status">{t('Waiting for you to approve in your browser…')}</p>
      </>
    );
  // The two lines have different sources: how an earlier sign-in ended, and why a new one couldn't
  // start. Connecting and trying again run the same action.
  return (
    <>
      <ErrorLine>{failureOf(status, t)}</ErrorLine>
      <ErrorLine>{startError}</ErrorLine>
      <Button look="primary" disabled={isBusy} onClick={connect}>
        {status.state === 'disconnected' ? t('Connect Twitch account') : t('Try again')}
      </Button>
    </>
  );
}

/**
 * The frame and legend stay in place while the content changes with the status.
 */
export function TwitchAuthPanel() {
  const t = useT();
  return (
    <fieldset className={styles.group}>
      <legend>{t('Twitch account')}</legend>
      <SignIn />
    </fieldset>
  );
}
