/*
 * Shows the facts of an error in a collapsible list and offers a button that copies text to the
 * clipboard. The caller links the two: it makes the text from the same rows and passes the button
 * in as an action.
 */
import type { ReactNode } from 'react';
import { useEffect, useState } from 'react';
import { Button } from '../../kit/button.tsx';
import { cx } from '../../kit/cx.ts';
import { QsIcon } from '../../kit/icons/screen-icons.tsx';
import { useT } from '../../kit/text.ts';
import styles from './tech-details.module.css';

export interface TechRow {
  /**
   * Also the React key of the row, so labels must differ within one list.
   */
  label: string;
  value: string;
  mono?: boolean;
}

/** What "Copy details" copies. */
export const detailsText = (rows: readonly TechRow[]): string =>
  ['Kelvori', ...rows.map(({ label, value }) => `${label}: ${value}`)].join('\n');

interface TechDetailsProps {
  rows: readonly TechRow[];
  note: string;
  actions: ReactNode;
  defaultOpen?: boolean;
}

export function TechDetails({ rows, note, actions, defaultOpen = false }: TechDetailsProps) {
  const t = useT();
  return (
    <details className={styles.details} open={defaultOpen}>
      <summary>
        {t('Technical details')}
        <QsIcon name="down" />
      </summary>
      <dl>
        {rows.map(({ label, value, mono }) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd className={cx(mono && styles.mono)}>{value}</dd>
          </div>
        ))}
      </dl>
      <footer>
        <small title={note}>{note}</small>
        {actions}
      </footer>
    </details>
  );
}

const RESULT_SHOWN_MS = 2200;

export function CopyDetailsButton({ text }: { text: string }) {
  const t = useT();
  const [result, setResult] = useState<'ok' | 'fail' | null>(null);
  // The outcome goes back to null after 2.2 seconds. The cleanup stops the timer when the outcome
  // changes or the button unmounts. A second copy with the same outcome changes no state, so the
  // first timer runs on.
  useEffect(() => {
    if (!result) return;
    const timer = setTimeout(() => setResult(null), RESULT_SHOWN_MS);
    return () => clearTimeout(timer);
  }, [result]);

  // A rejected write becomes "fail" and is shown on the button.
  const copy = () =>
    navigator.clipboard.writeText(text).then(
      () => setResult('ok'),
      () => setResult('fail'),
    );
  return (
    <Button
      look="ghost"
      size="small"
      icon={<QsIcon name={result === 'ok' ? 'check' : 'copy'} />}
      onClick={() => void copy()}
    >
      <span aria-live="polite">
        {result === 'ok' ? t('Copied') : result === 'fail' ? t('Couldn’t copy') : t('Copy details')}
      </span>
    </Button>
  );
}
