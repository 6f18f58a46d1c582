import { useRef, useState } from 'react';
import { useIsLiveFailureTold } from '#launcher/features/live/told-failure.ts';
import { useElapsed } from '#launcher/kit/running-clock.ts';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { CapsuleButton } from './capsule-button.tsx';
import type { CapsuleActions, CapsuleModel } from './capsule-kind.ts';
import { GiftValue, Lines, LiveBadge, LiveTime, Orb } from './capsule-parts.tsx';
import { formatGiftValue, giftUnitKey, useCapsuleText } from './capsule-text.ts';
import { ErrorCallout } from './error-callout.tsx';
import styles from './live-capsule.module.css';

interface Props {
  model: CapsuleModel;
  actions: CapsuleActions;
}

/** Whether gifts reach the game now, and the button that changes it. */
export function LiveCapsule({ model, actions }: Props) {
  const { kind, error, giftValue } = model;
  const t = useT();
  const text = useCapsuleText(kind, model.platform, model.handle, error);
  const line = useRef<HTMLElement>(null);
  const isLive = kind === 'live';
  const time = useElapsed(isLive ? model.startedAt : null);
  // The same failure stays closed; another one shows again.
  const [closedError, setClosedError] = useState<string | null>(null);
  const isTold = useIsLiveFailureTold();
  const thisError = `${kind} ${error}`;
  return (
    <div
      className={cx(styles.capsule, isLive && styles.live)}
      data-capsule={kind === 'nohandle' ? 'off' : kind}
    >
      <div className={styles.readout} role="status">
        {isLive ? (
          <LiveBadge time={time} tooltip={time ? t('LIVE for {time}', { time }) : undefined} />
        ) : (
          <>
            <Orb kind={kind} />
            <Lines kind={kind} t1={text.t1} t2={text.t2} ref={line} />
          </>
        )}
      </div>
      {time && <LiveTime time={time} />}
      {isLive && giftValue !== null && (
        <GiftValue text={formatGiftValue(giftValue)} tooltip={t(giftUnitKey(model.giftUnit))} />
      )}
      <CapsuleButton model={model} actions={actions} />
      {text.call && !isTold && closedError !== thisError && (
        <ErrorCallout line={line} title={text.t1} onClose={() => setClosedError(thisError)}>
          {text.call}
        </ErrorCallout>
      )}
    </div>
  );
}
