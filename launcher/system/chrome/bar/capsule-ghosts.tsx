import { Button } from '../../../kit/button.tsx';
import { QgIcon } from '../../../kit/icons/game-icons.tsx';
import { useT } from '../../../kit/text.ts';
import type { CapsuleKind } from './capsule-kind.ts';
import { MEASURED_KINDS } from './capsule-kind.ts';
import { GiftValue, Lines, LiveFigures, Orb } from './capsule-parts.tsx';
import { useCapsuleText } from './capsule-text.ts';
import styles from './live-capsule.module.css';

interface Props {
  platform: string;
  handle: string | null;
  giftUnit: string;
}

/**
 * One hidden copy of each state, so that the bar can keep room for the widest. The bar shows one of them while it
 * measures, by naming it in its `data-measure`.
 */
export const CapsuleGhosts = (props: Props) =>
  MEASURED_KINDS.map((kind) => <Ghost key={kind} kind={kind} {...props} />);

export function Ghost({ kind: measured, platform, handle, giftUnit }: Props & { kind: CapsuleKind }) {
  const kind = measured === 'off' && !handle ? 'nohandle' : measured;
  const { t1, t2 } = useCapsuleText(kind, platform, handle, null);
  return (
    <div className={styles.capsule} data-ghost={measured} data-capsule={measured} aria-hidden inert>
      {kind === 'live' ? (
        <LiveFigures time="0:00:00">{giftUnit !== 'none' && <GiftValue text="99,999" />}</LiveFigures>
      ) : (
        <div className={styles.readout}>
          <Orb kind={kind} />
          <Lines kind={kind} t1={t1} t2={kind === 'err-generic' ? '' : t2} />
        </div>
      )}
      <GhostButton kind={kind} />
    </div>
  );
}

function GhostButton({ kind }: { kind: CapsuleKind }) {
  const t = useT();
  if (kind === 'live' || kind === 'reconnecting') {
    return (
      <Button className={styles.end} icon={<QgIcon name="stop" />}>
        <span className={styles.long}>{t('End LIVE')}</span>
        <span className={styles.short}>{t('End')}</span>
      </Button>
    );
  }
  const labels: Partial<Record<CapsuleKind, string>> = {
    nohandle: t('Add username'),
    off: t('Go LIVE'),
    connecting: t('Connecting…'),
    'err-notfound': t('Fix username'),
  };
  return (
    <Button className={styles.go} busy={kind === 'connecting'} icon={<QgIcon name="air" />}>
      {labels[kind] ?? t('Try again')}
    </Button>
  );
}
