/*
 * Renders short messages that stand within a page: a notice with a title, a failed save and a
 * failed copy. The notice delegates to `FormNote` and derives its icon and urgency from the tone,
 * while the other two are plain spans that differ in how strongly they are announced.
 */
import type { ReactNode } from 'react';
import { FormNote } from './form-note.tsx';
import type { QsIconName } from './icons/screen-icons.tsx';
import { QsIcon } from './icons/screen-icons.tsx';
import styles from './inline-notes.module.css';
import { useT } from './text.ts';

interface AlertProps {
  tone: 'bad' | 'warn' | 'info';
  /**
   * Left out, it follows the tone: `bad` gets `alert`, `warn` and `info` both get `info`.
   */
  icon?: QsIconName;
  title: string;
  compact?: boolean;
  children?: ReactNode;
}

/** An inline warning or notice. */
export const QsInlineAlert = ({ tone, icon, ...words }: AlertProps) => (
  <FormNote
    tone={tone}
    icon={icon ?? (tone === 'bad' ? 'alert' : 'info')}
    isUrgent={tone === 'bad'}
    {...words}
  />
);

/** Replaces "Saved" when an autosave has failed. */
export function QsSaveError({ onRetry, children }: { onRetry?: () => void; children?: ReactNode }) {
  const t = useT();
  // `children` replace only the message; the button depends on `onRetry` alone.
  return (
    <span className={styles.failed} role="alert">
      <QsIcon name="alert" />
      {children ?? t('Couldn’t save')}
      {onRetry && (
        <>
          {' · '}
          <button type="button" onClick={() => onRetry()}>
            {t('Retry')}
          </button>
        </>
      )}
    </span>
  );
}

/** Shown beside a URL that can still be copied by hand. */
export function QsCopyFailed() {
  const t = useT();
  return (
    <span className={styles.quiet} role="status">
      <QsIcon name="copy" />
      {t('Couldn’t copy · select it and press Ctrl+C')}
    </span>
  );
}
