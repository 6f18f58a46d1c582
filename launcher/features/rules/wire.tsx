import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './wire.module.css';

/** Leads from a rule's trigger to what it sets off. It reaches across the row's 8 px gaps. */
export function Wire({ on }: { on: boolean }) {
  const t = useT();
  return (
    <span className={cx(styles.wire, on ? styles.on : styles.off)} aria-hidden>
      {!on && <small>{t('Off')}</small>}
    </span>
  );
}
