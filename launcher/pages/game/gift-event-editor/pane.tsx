import type { ReactNode, Ref } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { MappingDraft } from './draft/mapping-drafts.ts';
import styles from './pane.module.css';
import type { PayloadKey } from './unsaved-changes.ts';

/** What every pane receives. */
export interface PaneProps {
  draft: MappingDraft;
  update: (patch: Partial<MappingDraft>) => void;
  /** What differs from the stored gift event. */
  edited: readonly PayloadKey[];
}

export const PaneSection = ({
  label,
  className,
  children,
}: {
  label: string;
  className?: string;
  children: ReactNode;
}) => (
  <section aria-label={label} className={cx(styles.pane, className)}>
    {children}
  </section>
);

/** Rows that scroll below what a pane keeps in place. */
export const Form = ({ children }: { children: ReactNode }) => <div className={styles.form}>{children}</div>;

export function EditedTag() {
  const t = useT();
  return (
    <span className={styles.edited} aria-hidden>
      {t('Edited')}
    </span>
  );
}

interface FormRowProps {
  label: ReactNode;
  /** The control's id, when the label is bound to it. */
  htmlFor?: string;
  isEdited?: boolean;
  hint?: ReactNode;
  hintId?: string;
  /** Keeps a small control beside the label, however narrow the column. */
  inline?: boolean;
  children?: ReactNode;
}

/** A setting: its words on the left and its control on the right, or below in a narrow column. */
export const FormRow = ({ label, htmlFor, isEdited, hint, hintId, inline, children }: FormRowProps) => (
  <div className={cx(styles.row, inline && styles.inline)}>
    <div className={styles.words}>
      <span>
        <label htmlFor={htmlFor}>{label}</label>
        {isEdited && <EditedTag />}
      </span>
      {hint && <small id={hintId}>{hint}</small>}
    </div>
    <div className={styles.control}>{children}</div>
  </div>
);

/** Controls and their words in one line. */
export const Line = ({ children }: { children: ReactNode }) => <div className={styles.line}>{children}</div>;

interface NoteProps {
  ref?: Ref<HTMLParagraphElement>;
  icon?: ReactNode;
  role?: 'alert';
  id?: string;
  children: ReactNode;
}

/** Small print; as an alert, an error. */
export const Note = ({ ref, icon, role, id, children }: NoteProps) => (
  <p ref={ref} id={id} role={role} className={styles.note}>
    {icon}
    <span>{children}</span>
  </p>
);
