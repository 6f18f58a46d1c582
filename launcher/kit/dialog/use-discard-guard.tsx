import type { ReactNode } from 'react';
import { useState } from 'react';
import { useT } from '../text.ts';
import { QgConfirm } from './dialog.tsx';

interface Question {
  title?: string;
  body: ReactNode;
  cancelLabel?: ReactNode;
  /** Offers "Save" as well; it goes on by itself once it has saved. */
  onSave?: () => void;
}

/** Asks before unsaved changes are thrown away. Render `dialog` inside the editor. */
export function useDiscardGuard(isDirty: boolean, question: Question) {
  const t = useT();
  const [asked, setAsked] = useState<(Question & { action: () => void }) | null>(null);

  /** Runs `action` at once when nothing has changed, otherwise after "Discard". */
  function discardThen(action: () => void, ownWords?: Partial<Question>): void {
    if (isDirty) setAsked({ ...question, ...ownWords, action });
    else action();
  }

  const closeThen = (action?: () => void) => () => {
    setAsked(null);
    action?.();
  };

  const dialog = asked && (
    <QgConfirm
      title={asked.title ?? t('Discard your changes?')}
      confirmLabel={t('Discard')}
      cancelLabel={asked.cancelLabel}
      onConfirm={closeThen(asked.action)}
      onClose={closeThen()}
      primary={asked.onSave && { label: t('Save'), onClick: closeThen(asked.onSave) }}
    >
      {asked.body}
    </QgConfirm>
  );
  return { discardThen, isAsking: asked !== null, dialog };
}
