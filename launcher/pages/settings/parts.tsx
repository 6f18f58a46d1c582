/*
 * The building blocks that settings panels share: a titled group, a row for one setting, a text in
 * two lengths, and a small note. They hold no settings of their own; callers pass in the text, the
 * controls and any class name, which is joined to the part's own. Group also shows where its
 * settings are kept, through Scope.
 */
import type { ReactNode } from 'react';
import { useId } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { SettingsIconName } from './icons.ts';
import { SettingsIcon } from './icons.ts';
import styles from './parts.module.css';

interface GroupProps {
  icon: SettingsIconName;
  title: string;
  lede?: string;
  /** Where its settings are stored. */
  scope: 'account' | 'pc';
  className?: string;
  children: ReactNode;
}

/**
 * The heading names the section for screen readers, which is why it needs an id.
 */
export function Group({ icon, title, lede, scope, className, children }: GroupProps) {
  // Several groups can stand on one page, so each generates its own id instead of sharing a fixed
  // one.
  const titleId = useId();
  return (
    <section className={cx(styles.group, className)} aria-labelledby={titleId}>
      <header>
        <SettingsIcon name={icon} />
        <h2 id={titleId} className="two-lines">
          {title}
        </h2>
        <Scope on={scope} />
        {lede && <p className="ellipsis">{lede}</p>}
      </header>
      {children}
    </section>
  );
}

/**
 * Only describes the storage place it is told about. It doesn't affect where anything is saved, so
 * the caller's scope has to match how its controls really save.
 */
function Scope({ on }: { on: GroupProps['scope'] }) {
  const t = useT();
  const isAccount = on === 'account';
  return (
    <span
      className={styles.scope}
      title={isAccount ? t('Saved to your account — follows you to every PC') : t('Saved on this PC only')}
    >
      <SettingsIcon name={isAccount ? 'cloud' : 'pc'} size={14} />
      {isAccount ? t('Your account') : t('This PC')}
    </span>
  );
}

/**
 * With a controlId the title becomes a label, so a click on it reaches the control; without one it
 * is plain bold text. The tooltip covers the whole row, control included.
 */
interface SettingRowProps {
  title: string;
  hint?: ReactNode;
  tooltip?: string;
  /** The id of the control that the title names. */
  controlId?: string;
  className?: string;
  children?: ReactNode;
}

/** A setting's name and hint, with its control at the end. */
export const SettingRow = ({ title, hint, tooltip, controlId, className, children }: SettingRowProps) => (
  <div className={cx(styles.row, className)} title={tooltip}>
    <div>
      {controlId ? <label htmlFor={controlId}>{title}</label> : <b>{title}</b>}
      {hint && <small>{hint}</small>}
    </div>
    {children}
  </div>
);

/** The long wording, or the short one on a narrow page. */
export const Wording = ({ long, short }: { long: string; short: string }) => (
  <>
    <span className={styles.long}>{long}</span>
    <span className={styles.short} title={long}>
      {short}
    </span>
  </>
);

interface NoteProps {
  icon?: SettingsIconName;
  /**
   * Both tones are passed to the styles, but only "bad" gets the alert role. A warning is not
   * announced.
   */
  tone?: 'warn' | 'bad';
  className?: string;
  children: ReactNode;
}

/** A line of small print; a bad one is announced at once. */
export const Note = ({ icon, tone, className, children }: NoteProps) => (
  <span className={cx(styles.note, className)} data-tone={tone} role={tone === 'bad' ? 'alert' : undefined}>
    {icon && <SettingsIcon name={icon} size={15} />}
    <span>{children}</span>
  </span>
);
