import type { LucideIcon } from 'lucide-react';
import {
  ArrowBigUp,
  ArrowRight,
  Check,
  CloudAlert,
  ExternalLink,
  Eye,
  EyeOff,
  Info,
  KeyRound,
  LoaderCircle,
  Lock,
  MessagesSquare,
  RotateCw,
  WifiOff,
  X,
} from 'lucide-react';
import type { KeyboardEvent, ReactNode, Ref } from 'react';
import { useEffect, useId, useRef, useState } from 'react';
import { api } from '../../data/api.ts';
import { Button } from '../../kit/button.tsx';
import { cx } from '../../kit/cx.ts';
import { useT } from '../../kit/text.ts';
import { DISCORD_URL } from '../product-links.ts';
import type { AuthFailureKind } from './auth-failure.ts';
import styles from './form-kit.module.css';

/** The side element stands at the end of the label's row, but the keyboard reaches the control first. */
export function Field({
  id,
  label,
  side,
  children,
}: {
  id: string;
  label: string;
  side?: ReactNode;
  children: ReactNode;
}) {
  return (
    <div className={styles.field}>
      <label htmlFor={id}>{label}</label>
      {children}
      {side && <div className={styles.side}>{side}</div>}
    </div>
  );
}

interface TextInputProps {
  id: string;
  icon: LucideIcon;
  type?: string;
  value: string;
  onChange?: (text: string) => void;
  placeholder?: string;
  autoComplete?: string;
  invalid?: boolean;
  describedBy?: string;
  required?: boolean;
  minLength?: number;
  readOnly?: boolean;
  ref?: Ref<HTMLInputElement>;
  trailing?: ReactNode;
  onKey?: (event: KeyboardEvent<HTMLInputElement>) => void;
  onBlur?: () => void;
}

export function TextInput(props: TextInputProps) {
  const {
    icon: Icon,
    type = 'text',
    onChange,
    invalid,
    describedBy,
    trailing,
    onKey,
    readOnly,
    ...input
  } = props;
  return (
    <div className={cx(styles.frame, invalid && styles.invalid, readOnly && styles.readOnly)}>
      <Icon aria-hidden />
      <input
        {...input}
        type={type}
        readOnly={readOnly}
        onChange={(event) => onChange?.(event.target.value)}
        onKeyDown={onKey}
        onKeyUp={onKey}
        aria-invalid={invalid || undefined}
        aria-describedby={describedBy}
        spellCheck={false}
      />
      {trailing}
    </div>
  );
}

type PasswordInputProps = Omit<TextInputProps, 'icon' | 'type' | 'trailing' | 'onKey'> & {
  onCapsLock: (on: boolean) => void;
};

export function PasswordInput({ onCapsLock, ...props }: PasswordInputProps) {
  const t = useT();
  const [visible, setVisible] = useState(false);
  const Icon = visible ? EyeOff : Eye;
  return (
    <TextInput
      {...props}
      icon={Lock}
      type={visible ? 'text' : 'password'}
      onKey={(event) => onCapsLock(event.getModifierState('CapsLock'))}
      trailing={
        <button
          type="button"
          className={styles.toggle}
          aria-pressed={visible}
          aria-label={visible ? t('Hide password') : t('Show password')}
          onClick={() => setVisible(!visible)}
        >
          <Icon aria-hidden />
          {visible ? t('Hide') : t('Show')}
        </button>
      }
    />
  );
}

export function CapsLine({ id }: { id?: string }) {
  const t = useT();
  return (
    <p id={id} className={styles.caps}>
      <ArrowBigUp aria-hidden />
      {t('Caps Lock is on')}
    </p>
  );
}

export function PasswordChecks({
  id,
  password,
  confirmation,
}: {
  id?: string;
  password: string;
  confirmation: string;
}) {
  const t = useT();
  const check = (met: boolean, text: string) => (
    <li className={cx(met && styles.met)}>
      {met ? <Check aria-hidden /> : <X aria-hidden />}
      {text}
    </li>
  );
  return (
    <ul id={id} className={styles.checks} aria-live="polite">
      {check(password.length >= 8, t('8 or more characters'))}
      {confirmation && check(password === confirmation, t('Both passwords match'))}
    </ul>
  );
}

interface SwitchProps {
  label: string;
  detail: string;
  tooltip: string;
  on: boolean;
  onChange: (on: boolean) => void;
}

export function Switch({ label, detail, tooltip, on, onChange }: SwitchProps) {
  const id = useId();
  return (
    <div className={styles.switch} title={tooltip}>
      <input
        id={id}
        type="checkbox"
        role="switch"
        checked={on}
        aria-checked={on}
        onChange={(event) => onChange(event.target.checked)}
      />
      <label htmlFor={id}>
        {label}
        <small>{detail}</small>
      </label>
    </div>
  );
}

interface FormNoteProps {
  tone?: 'bad' | 'warn' | 'info';
  icon?: LucideIcon;
  title: string;
  children?: ReactNode;
  action?: ReactNode;
}

export function FormNote({ tone = 'bad', icon: Icon = Info, title, children, action }: FormNoteProps) {
  return (
    <div className={cx(styles.note, styles[tone])} role={tone === 'info' ? 'status' : 'alert'}>
      <Icon aria-hidden />
      <div>
        <strong>{title}</strong>
        {children && <p>{children}</p>}
        {action}
      </div>
    </div>
  );
}

interface SubmitButtonProps {
  pending: boolean;
  idle: string;
  busy?: string;
  icon?: LucideIcon;
  iconFirst?: boolean;
  type?: 'submit' | 'button';
  onClick?: () => void;
}

/** Never disabled: the forms ignore a submit while one is on its way. */
export function SubmitButton({
  pending,
  idle,
  busy = idle,
  icon: Icon = ArrowRight,
  iconFirst,
  type = 'submit',
  onClick,
}: SubmitButtonProps) {
  const icon = <Icon aria-hidden />;
  return (
    <Button look="primary" type={type} className={styles.submit} aria-busy={pending} onClick={onClick}>
      {pending ? <LoaderCircle className={styles.spinner} aria-hidden /> : iconFirst && icon}
      {pending ? busy : idle}
      {!pending && !iconFirst && icon}
    </Button>
  );
}

/** The service can't be reached, or didn't answer sensibly: nothing that the streamer typed is wrong. */
export function TransportNote({ kind, onRetry }: { kind: AuthFailureKind; onRetry: () => void }) {
  const t = useT();
  const action = (
    <Button size="small" icon={<RotateCw aria-hidden />} onClick={onRetry}>
      {t('Try again')}
    </Button>
  );
  return kind === 'offline' ? (
    <FormNote tone="warn" icon={WifiOff} title={t('You’re offline.')} action={action}>
      {t('We can’t reach Kelvori. Check your internet connection, then try again.')}
    </FormNote>
  ) : (
    <FormNote icon={CloudAlert} title={t('Something went wrong on our side.')} action={action}>
      {t('It’s not you — our servers didn’t answer. Try again in a minute; your details are still here.')}
    </FormNote>
  );
}

export function ResetLinkButton({ onClick }: { onClick: () => void }) {
  const t = useT();
  return (
    <Button size="small" icon={<KeyRound aria-hidden />} onClick={onClick}>
      {t('Reset my password')}
    </Button>
  );
}

export function HelpRow() {
  const t = useT();
  return (
    <button type="button" className={styles.help} onClick={() => void api.openUrl(DISCORD_URL)}>
      <MessagesSquare aria-hidden />
      <strong>{t('Need help?')}</strong>
      <span>{t('Ask us on Discord')}</span>
      <ExternalLink aria-hidden />
    </button>
  );
}

/** Takes the keyboard focus when it appears, without scrolling. */
export function useFocusOnMount<E extends HTMLElement>(enabled = true) {
  const ref = useRef<E>(null);
  useEffect(() => {
    if (enabled) ref.current?.focus({ preventScroll: true });
  }, [enabled]);
  return ref;
}
