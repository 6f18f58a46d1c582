import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import { Glyph } from './icons/drawing.tsx';
import { check } from './icons/shapes.ts';
import { QsSaveError } from './inline-notes.tsx';
import styles from './save-status.module.css';
import { Spinner } from './spinner.tsx';
import { useT } from './text.ts';

type Status = 'idle' | 'saving' | 'saved' | 'error';

interface Props {
  status: Status;
  /** The page's own words; null shows nothing in that state. "idle" reads like "saved" unless it has its own. */
  words?: Partial<Record<Status, ReactNode>>;
  onRetry?: () => void;
  /** The tooltip: the failure's message, for instance. */
  hint?: string | null;
  look?: 'line' | 'chip';
  className?: string;
}

/** Says whether an editor that saves by itself has done so. */
export function SaveStatus({ status, words, onRetry, hint, look = 'line', className }: Props) {
  const t = useT();
  const { saved = t('Saved automatically'), idle = saved, saving = t('Saving…'), error } = words ?? {};
  const text = { idle, saving, saved, error }[status];
  return (
    <span
      role="status"
      title={hint ?? undefined}
      className={cx(styles.status, look === 'chip' && styles.chip, className)}
      data-status={status}
    >
      {status === 'error' ? (
        <QsSaveError onRetry={onRetry}>{text}</QsSaveError>
      ) : (
        text && (
          <>
            {status === 'saving' ? <Spinner /> : <Glyph drawing={check} size={16} />}
            {text}
          </>
        )
      )}
    </span>
  );
}
