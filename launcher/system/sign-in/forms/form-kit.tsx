import type { ComponentProps, ReactNode, Ref } from 'react';
import { createContext, useContext, useId, useState } from 'react';
import { api } from '#launcher/data/api.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import type { TextInputProps } from '#launcher/kit/fields/text-input.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { FormNote } from '#launcher/kit/form-note.tsx';
import type { QsIconName } from '#launcher/kit/icons/screen-icons.tsx';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import { cx } from '#shared/cx.ts';
import type { AuthFailure, AuthFailureKind } from './auth-failure.ts';
import { waitLabel } from './auth-failure.ts';
import styles from './form-kit.module.css';
import type { Lack } from './what-is-lacking.ts';
import { whatIsLacking } from './what-is-lacking.ts';

/** What keeps the form from being sent, and in which field. */
const LackContext = createContext<(Lack & { fieldId: string }) | null>(null);

interface EntryFormProps {
  /** Left out where there is nothing to send: the same column, with buttons only. */
  onSubmit?: () => void;
  children: ReactNode;
}

/** The column in which a form stands; it ends with the way to a human. */
export function EntryForm({ onSubmit, children }: EntryFormProps) {
  const [lack, setLack] = useState<(Lack & { fieldId: string }) | null>(null);
  const content = (
    <LackContext value={lack}>
      {children}
      <HelpRow />
    </LackContext>
  );
  if (!onSubmit) return <div className={styles.form}>{content}</div>;
  return (
    <form
      className={styles.form}
      // The browser's own bubble has neither the window's look nor its language.
      noValidate
      onInput={() => setLack(null)}
      onSubmit={(event) => {
        event.preventDefault();
        const field = [...event.currentTarget.querySelectorAll('input')].find(
          (input) => !input.checkValidity(),
        );
        if (!field) return onSubmit();
        setLack({ ...whatIsLacking(field), fieldId: field.id });
        field.focus();
      }}
    >
      {content}
    </form>
  );
}

/** The form is sent from its lower end, and the field may be far above. */
const scrollTo = (message: HTMLElement | null) => message?.scrollIntoView({ block: 'nearest' });

/** A field of an `EntryForm`, which says itself what it lacks. */
export function EntryField(props: Omit<ComponentProps<typeof Field>, 'id' | 'error'>) {
  const t = useT();
  const id = useId();
  const lack = useContext(LackContext);
  const message = lack?.fieldId === id && <span ref={scrollTo}>{t(lack.text, lack.params)}</span>;
  return <Field {...props} id={id} error={message} />;
}

interface FormHeadProps {
  title: string;
  /** For a title that takes the focus. */
  ref?: Ref<HTMLHeadingElement>;
  children: ReactNode;
}

export const FormHead = ({ title, ref, children }: FormHeadProps) => (
  <header className={styles.head}>
    <h1 ref={ref} tabIndex={ref ? -1 : undefined}>
      {title}
    </h1>
    <p>{children}</p>
  </header>
);

interface OutcomeHeadProps {
  icon: QsIconName;
  title: string;
  children: ReactNode;
}

/** Takes the place of a form that has done its work, and the focus with it. */
export function OutcomeHead({ icon, title, children }: OutcomeHeadProps) {
  const ref = useFocusOnMount<HTMLHeadingElement>();
  return (
    <header className={cx(styles.head, styles.outcome)}>
      <span aria-hidden>
        <QsIcon name={icon} />
      </span>
      <h1 ref={ref} tabIndex={-1}>
        {title}
      </h1>
      {children}
    </header>
  );
}

type EmailInputProps = Omit<TextInputProps, 'icon' | 'type' | 'placeholder' | 'autoComplete' | 'required'>;

export const EmailInput = (props: EmailInputProps) => (
  <TextInput
    {...props}
    icon={<QsIcon name="mail" />}
    type="email"
    placeholder="you@example.com"
    autoComplete="email"
    required
  />
);

export function CapsLine({ id }: { id?: string }) {
  const t = useT();
  return (
    <p id={id} className={styles.caps}>
      <QsIcon name="caps" />
      {t('Caps Lock is on')}
    </p>
  );
}

interface FailureNoteProps {
  failure: AuthFailure;
  onRetry: () => void;
  /** The form's own words for a cause. */
  notes?: { [kind in AuthFailureKind]?: ReactNode };
  /** For every other cause. */
  children: ReactNode;
}

/** Why a form's request failed, and what to do. */
export function FailureNote({ failure, onRetry, notes = {}, children }: FailureNoteProps) {
  const { kind, waitSeconds } = failure;
  if (kind === 'offline' || kind === 'server') return <TransportNote kind={kind} onRetry={onRetry} />;
  if (notes[kind]) return notes[kind];
  if (kind === 'rate') return <TooManyTries waitSeconds={waitSeconds} />;
  return children;
}

/** The service can't be reached, or didn't answer sensibly: nothing that the streamer typed is wrong. */
function TransportNote({ kind, onRetry }: { kind: 'offline' | 'server'; onRetry: () => void }) {
  const t = useT();
  const action = (
    <Button size="small" icon={<QsIcon name="refresh" />} onClick={onRetry}>
      {t('Try again')}
    </Button>
  );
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

function TooManyTries({ waitSeconds }: Pick<AuthFailure, 'waitSeconds'>) {
  const t = useT();
  return (
    <FormNote tone="warn" icon="clock" title={t('Too many tries for now.')}>
      {t('Try again in {time}.', { time: waitLabel(waitSeconds) })}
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

function HelpRow() {
  const t = useT();
  return (
    <button type="button" className={styles.help} onClick={singlePress(() => void api.openUrl(DISCORD_URL))}>
      <QsIcon name="discord" />
      <strong>{t('Need help?')}</strong>
      <span>{t('Ask us on Discord')}</span>
      <QsIcon name="ext" />
    </button>
  );
}
