import type { ReactNode } from 'react';
import { useEffect, useRef } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import { reveal } from '#launcher/kit/reveal.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './parts.module.css';

interface Props {
  label: string;
  children: ReactNode;
  /** The buttons after "Cancel". */
  answers: ReactNode;
  pending?: boolean;
  onCancel: () => void;
}

/** A confirmation within a sheet. It takes the focus, and gives it back. */
export function InlineQuestion({ label, children, answers, pending, onCancel }: Props) {
  const t = useT();
  const cancel = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    const opener = document.activeElement;
    focusOn(cancel.current);
    return () => void (opener instanceof HTMLElement && focusOn(opener));
  }, []);
  return (
    <div ref={reveal} className={styles.question} role="alert" aria-label={label}>
      {children}
      <div className={cx(styles.buttons, styles.end)}>
        <Button ref={cancel} look="quiet" size="small" disabled={pending} onClick={onCancel}>
          {t('Cancel')}
        </Button>
        {answers}
      </div>
    </div>
  );
}
