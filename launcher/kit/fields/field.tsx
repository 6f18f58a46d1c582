import type { ReactNode } from 'react';
import { useId, useMemo } from 'react';
import styles from './field.module.css';
import { FieldContext } from './field-context.ts';

interface FieldProps {
  id?: string;
  label: ReactNode;
  /** Shown at the end of the label row, but after the control in tab order. */
  side?: ReactNode;
  hint?: ReactNode;
  /** Replaces the hint, and marks the control as invalid. */
  error?: ReactNode;
  children: ReactNode;
}

/** A control with its label. The control takes its id and its description from here. */
export function Field({ id, label, side, hint, error, children }: FieldProps) {
  const ownId = useId();
  const controlId = id ?? ownId;
  const noteId = error || hint ? `${controlId}-note` : undefined;
  const isInvalid = Boolean(error) || undefined;
  const context = useMemo(
    () => ({ id: controlId, describedBy: noteId, invalid: isInvalid }),
    [controlId, noteId, isInvalid],
  );
  return (
    <div className={styles.field}>
      <label htmlFor={controlId}>{label}</label>
      <FieldContext value={context}>{children}</FieldContext>
      {error ? (
        <small key="error" id={noteId} className={styles.error} role="alert">
          {error}
        </small>
      ) : (
        hint && (
          <small key="hint" id={noteId} className={styles.hint} aria-live="polite">
            {hint}
          </small>
        )
      )}
      {side && <div className={styles.side}>{side}</div>}
    </div>
  );
}
