import type { ReactNode } from 'react';
import { useState } from 'react';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import { drafts } from './drafts.ts';
import styles from './unsent-question.module.css';

interface Words {
  title: string;
  /** Stands before the text that would be lost. */
  body: string;
  confirmLabel: string;
}

/** Runs what ends every draft, such as a reload; it asks first when there is one. */
export function useUnsentQuestion(words: Words, run: () => void): { start: () => void; question: ReactNode } {
  const t = useT();
  const [unsent, setUnsent] = useState<string>();
  return {
    start() {
      const text = drafts.anyUnsent();
      if (text) setUnsent(text);
      else run();
    },
    question: unsent && (
      <QgConfirm
        title={words.title}
        cancelLabel={t('Keep writing')}
        confirmLabel={words.confirmLabel}
        onConfirm={() => {
          setUnsent(undefined);
          run();
        }}
        onClose={() => setUnsent(undefined)}
      >
        {words.body}
        <p className={styles.unsent}>{t('“{text}”', { text: unsent })}</p>
      </QgConfirm>
    ),
  };
}
