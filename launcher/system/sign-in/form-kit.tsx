/*
 * Small pieces for the sign-in forms: live password checks, notes with a way to retry or reset,
 * and a row that leads to help. They hold no form state; values and handlers come from the form
 * around them, and texts go through the translation hook. The help row is the exception that acts
 * by itself, by opening a link through the bridge.
 */
import { api } from '../../data/api.ts';
import { Button } from '../../kit/button.tsx';
import { cx } from '../../kit/cx.ts';
import { FormNote } from '../../kit/form-note.tsx';
import { QsIcon } from '../../kit/icons/screen-icons.tsx';
import { useT } from '../../kit/text.ts';
import { DISCORD_URL } from '../product-links.ts';
import type { AuthFailureKind } from './auth-failure.ts';
import styles from './form-kit.module.css';

export function CapsLine({ id }: { id?: string }) {
  const t = useT();
  return (
    <p id={id} className={styles.caps}>
      <QsIcon name="caps" />
      {t('Caps Lock is on')}
    </p>
  );
}

interface PasswordChecksProps {
  id?: string;
  password: string;
  confirmation: string;
}

export function PasswordChecks({ id, password, confirmation }: PasswordChecksProps) {
  const t = useT();
  // One row of the list; icon and style both follow from whether the rule is met.
  const check = (met: boolean, text: string) => (
    <li className={cx(met && styles.met)}>
      <QsIcon name={met ? 'check' : 'x'} />
      {text}
    </li>
  );
  // The length is counted in UTF-16 units, so "secret-one" has 10 and passes, while one emoji may
  // count as two. The second row appears once the confirmation has text, so an untouched field
  // isn't reported as a mismatch.
  return (
    <ul id={id} className={styles.checks} aria-live="polite">
      {check(password.length >= 8, t('8 or more characters'))}
      {confirmation && check(password === confirmation, t('Both passwords match'))}
    </ul>
  );
}

/** The service can't be reached, or didn't answer sensibly: nothing that the streamer typed is wrong. */
export function TransportNote({ kind, onRetry }: { kind: AuthFailureKind; onRetry: () => void }) {
  const t = useT();
  const action = (
    <Button size="small" icon={<QsIcon name="refresh" />} onClick={onRetry}>
      {t('Try again')}
    </Button>
  );
  // Any kind but "offline" gets the words about our servers, so causes such as "cred" have to be
  // sorted out before this is shown.
  return kind === 'offline' ? (
    <FormNote tone="warn" icon="wifiOff" title={t('You’re offline.')} action={action}>
      {t('We can’t reach Kelvori. Check your internet connection, then try again.')}
    </FormNote>
  ) : (
    <FormNote icon="cloudAlert" title={t('Something went wrong on our side.')} action={action}>
      {t('It’s not you — our servers didn’t answer. Try again in a minute; your details are still here.')}
    </FormNote>
  );
}

export function ResetLinkButton({ onClick }: { onClick: () => void }) {
  const t = useT();
  return (
    <Button size="small" icon={<QsIcon name="key" />} onClick={onClick}>
      {t('Reset my password')}
    </Button>
  );
}

export function HelpRow() {
  const t = useT();
  return (
    <button type="button" className={styles.help} onClick={() => void api.openUrl(DISCORD_URL)}>
      <QsIcon name="discord" />
      <strong>{t('Need help?')}</strong>
      <span>{t('Ask us on Discord')}</span>
      <QsIcon name="ext" />
    </button>
  );
}
