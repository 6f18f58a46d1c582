import { rich } from '#launcher/kit/rich-text.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './check-counter.module.css';

interface Props {
  checking: boolean;
  /** Seconds. */
  left: number;
  /** Says with `{seconds}` when the next check comes. */
  text: string;
}

/** A screen reader hears that a check runs, but not every second of the wait. */
export function CheckCounter({ checking, left, text }: Props) {
  const t = useT();
  return (
    <span className={styles.counter} aria-live="polite">
      {checking ? (
        <>
          <Spinner />
          {t('Checking…')}
        </>
      ) : (
        <span aria-live="off">{rich(text, { seconds: <b>{t('{n} s', { n: Math.max(0, left) })}</b> })}</span>
      )}
    </span>
  );
}
