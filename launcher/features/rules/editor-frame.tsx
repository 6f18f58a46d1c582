/*
 * Provides the layout parts for a rule's editor: the sheet, the row of columns, a numbered column,
 * a field's heading and a hint about the Escape key. They hold no state, and what goes into them
 * comes from the caller.
 */
import type { ComponentProps, ReactNode } from 'react';
import { QuietSheet } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './editor-frame.module.css';

/** The large sheet of a rule's editor: a header, `Questions` and a footer. */
export const EditorFrame = (props: Omit<ComponentProps<typeof QuietSheet>, 'size' | 'className'>) => (
  <QuietSheet size="xl" className={styles.sheet} {...props} />
);

/** Three of `Question`, side by side. */
export const Questions = (props: Pick<ComponentProps<'div'>, 'ref' | 'children'>) => (
  <div className={styles.columns} {...props} />
);

interface QuestionProps {
  /**
   * Hidden from screen readers, which get the title alone.
   */
  n: number;
  title: string;
  sub?: string | null;
  right?: string;
  children: ReactNode;
}

/** One numbered column of the sheet. */
export const Question = ({ n, title, sub, right, children }: QuestionProps) => (
  <section className={styles.question}>
    <header>
      <span aria-hidden>{n}</span>
      <h3>{title}</h3>
      {sub && <small className={styles.sub}>{sub}</small>}
      {right && <small className={styles.right}>{right}</small>}
    </header>
    {children}
  </section>
);

/**
 * `side` stands in small type after the heading; its element is rendered even without one.
 */
export const FieldHead = ({ children, side }: { children: ReactNode; side?: ReactNode }) => (
  <p className={styles.fieldHead}>
    {children} <small>{side}</small>
  </p>
);

/**
 * Nothing but the words: the key itself is not handled here.
 */
export function EscapeHint() {
  const t = useT();
  return (
    <small className={styles.escape}>
      <kbd>{t('Esc')}</kbd> {t('to close')}
    </small>
  );
}
