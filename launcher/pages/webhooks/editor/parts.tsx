import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { SkeletonLines } from '#launcher/kit/skeleton.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './editor.module.css';

/** The heading of one control, with something at the end of its row. */
export const Label = ({ title, sub, children }: { title: string; sub: string; children?: ReactNode }) => (
  <div className={styles.label}>
    <p>
      <b>{title}</b> <small>{sub}</small>
    </p>
    {children}
  </div>
);

export const Problem = ({ id, children }: { id: string; children: ReactNode }) => (
  <div id={id}>
    <SmallPrint tone="bad">{children}</SmallPrint>
  </div>
);

/** Says that a list is late or failed; the editor works without it. */
export function ReadState({ read, failedTo }: { read: UseQueryResult; failedTo: string }) {
  const t = useT();
  if (read.isPending) return <SkeletonLines lines={2} />;
  if (read.data) return null;
  return (
    <SmallPrint tone="warn">
      {failedTo} ·{' '}
      <Button look="link" onClick={() => void read.refetch()}>
        {t('Try again')}
      </Button>
    </SmallPrint>
  );
}
