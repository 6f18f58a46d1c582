import type { ReactNode } from 'react';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './tech-details.module.css';
import type { TechRow } from './tech-rows.ts';

interface Props {
  rows: readonly TechRow[];
  note: string;
  actions: ReactNode;
  defaultOpen?: boolean;
}

/** What helps whoever helps, out of sight until it is wanted. */
export function TechDetails({ rows, note, actions, defaultOpen = false }: Props) {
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
        <small className="ellipsis" title={note}>
          {note}
        </small>
        {actions}
      </footer>
    </details>
  );
}
