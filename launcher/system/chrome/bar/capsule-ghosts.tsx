import { Button } from '#launcher/kit/button.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { CapsuleButtonText } from './capsule-button.tsx';
import type { CapsuleKind } from './capsule-kind.ts';
import { MEASURED_KINDS, runsNow } from './capsule-kind.ts';
import { GiftValue, Lines, LiveBadge, LiveTime, Orb } from './capsule-parts.tsx';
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

/**
 * Fixed texts stand in for the running values, so the measured width doesn't change with each
 * second or gift.
 */
const LONGEST_TIME = '0:00:00';
const LONGEST_VALUE = '99,999';

export function Ghost({ kind: measured, platform, handle, giftUnit }: Props & { kind: CapsuleKind }) {
  // Without a handle, "off" is drawn as "nohandle", with its "Add username" button. The data
  // attributes keep the measured kind, so the copy is still found as "off".
  const kind = measured === 'off' && !handle ? 'nohandle' : measured;
  // For "err-generic" the second line is left blank below, so its text adds no width.
  const { t1, t2 } = useCapsuleText(kind, platform, handle, null);
  return (
    <div className={styles.capsule} data-ghost={measured} data-capsule={measured} aria-hidden inert>
      <div className={styles.readout}>
        {kind === 'live' ? (
          <LiveBadge time={LONGEST_TIME} />
        ) : (
          <>
            <Orb kind={kind} />
            <Lines kind={kind} t1={t1} t2={kind === 'err-generic' ? '' : t2} />
          </>
        )}
      </div>
      {kind === 'live' && <LiveTime time={LONGEST_TIME} />}
      {kind === 'live' && giftUnit !== 'none' && <GiftValue text={LONGEST_VALUE} />}
      <Button
        className={runsNow(kind) ? styles.end : styles.go}
        busy={kind === 'connecting'}
        icon={<CxIcon name="air" />}
      >
        <CapsuleButtonText kind={kind} />
      </Button>
    </div>
  );
}
