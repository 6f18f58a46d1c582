import { useRef, useState } from 'react';
import { platformLabel } from '../../../data/live.ts';
import { Button } from '../../../kit/button.tsx';
import { cx } from '../../../kit/cx.ts';
import { QgIcon } from '../../../kit/icons/game-icons.tsx';
import { PlatformGlyph } from '../../../kit/icons/platform-glyph.tsx';
import { useT } from '../../../kit/text.ts';
import { formatDuration, useNow } from '../../running-clock.ts';
import type { CapsuleKind } from './capsule-kind.ts';
import { EndLiveButton, GiftValue, Lines, LiveFigures, Orb } from './capsule-parts.tsx';
import { formatGiftValue, giftUnitKey, useCapsuleText } from './capsule-text.ts';
import { ErrorCallout, useCalloutPlace } from './error-callout.tsx';
import styles from './live-capsule.module.css';

export interface CapsuleModel {
  kind: CapsuleKind;
  platform: string;
  /** Without the at-sign. */
  handle: string | null;
  error: string | null;
  isEnding: boolean;
  startedAt: number | null;
  /** None while it must not be shown. */
  giftValue: number | null;
  giftUnit: string;
}

export interface CapsuleActions {
  onGoLive: () => void;
  onEndLive: () => void;
  onEditHandle: (pressed: HTMLElement) => void;
}

interface Props {
  model: CapsuleModel;
  actions: CapsuleActions;
}

/** Whether gifts reach the game now, and the button that changes it. */
export function LiveCapsule({ model, actions }: Props) {
  const { kind, error } = model;
  // The same failure stays closed; another one shows again.
  const [closedError, setClosedError] = useState<string | null>(null);
  const thisError = `${kind} ${error}`;
  if (kind === 'live') return <LiveState model={model} actions={actions} />;
  return (
    <WaitingState
      model={model}
      actions={actions}
      onCloseCallout={closedError === thisError ? undefined : () => setClosedError(thisError)}
    />
  );
}

/** `onCloseCallout` is left out once the streamer has closed it. */
function WaitingState({ model, actions, onCloseCallout }: Props & { onCloseCallout?: () => void }) {
  const { kind, platform, handle, error, isEnding } = model;
  const text = useCapsuleText(kind, platform, handle, error);
  const ref = useRef<HTMLDivElement>(null);
  const lineRef = useRef<HTMLElement>(null);
  const place = useCalloutPlace(ref, lineRef);
  return (
    <div ref={ref} className={styles.capsule} data-capsule={kind === 'nohandle' ? 'off' : kind}>
      <div className={styles.readout} role="status">
        <Orb kind={kind} />
        <Lines kind={kind} t1={text.t1} t2={text.t2} ref={lineRef} />
      </div>
      {kind === 'reconnecting' ? (
        <EndLiveButton platform={platform} isEnding={isEnding} onEndLive={actions.onEndLive} />
      ) : (
        <StateButton kind={kind} platform={platform} actions={actions} />
      )}
      {text.call && place && onCloseCallout && (
        <ErrorCallout place={place} title={text.t1} onClose={onCloseCallout}>
          {text.call}
        </ErrorCallout>
      )}
    </div>
  );
}

interface StateButtonProps {
  kind: CapsuleKind;
  platform: string;
  actions: CapsuleActions;
}

function StateButton({ kind, platform: platformId, actions }: StateButtonProps) {
  const t = useT();
  const platform = platformLabel(platformId);
  switch (kind) {
    case 'connecting':
      return (
        <Button
          className={styles.go}
          busy
          disabled
          title={t('Connecting to your {platform} LIVE', { platform })}
        >
          {t('Connecting…')}
        </Button>
      );
    case 'nohandle':
      return (
        <Button
          look="primary"
          className={styles.go}
          icon={<PlatformGlyph platform={platformId} size={15} />}
          onClick={(event) => actions.onEditHandle(event.currentTarget)}
        >
          {t('Add username')}
        </Button>
      );
    case 'err-notfound':
      return (
        <Button
          className={styles.go}
          icon={<QgIcon name="edit" />}
          onClick={(event) => actions.onEditHandle(event.currentTarget)}
        >
          {t('Fix username')}
        </Button>
      );
    case 'off':
      return (
        <Button
          look="live"
          className={styles.go}
          icon={<QgIcon name="air" />}
          title={t('Go LIVE: connect to your {platform} LIVE. Start your {platform} LIVE first.', {
            platform,
          })}
          onClick={actions.onGoLive}
        >
          {t('Go LIVE')}
        </Button>
      );
    default:
      return (
        <Button look="live" className={styles.go} icon={<QgIcon name="restart" />} onClick={actions.onGoLive}>
          {t('Try again')}
        </Button>
      );
  }
}

function LiveState({ model, actions }: Props) {
  const { platform, isEnding, startedAt, giftValue, giftUnit } = model;
  const t = useT();
  const now = useNow(startedAt !== null);
  const time = startedAt === null ? null : formatDuration(now - startedAt);
  return (
    <div className={cx(styles.capsule, styles.live)} data-capsule="live">
      <LiveFigures time={time} tooltip={time ? t('LIVE for {time}', { time }) : undefined}>
        {giftValue !== null && (
          <GiftValue text={formatGiftValue(giftValue)} tooltip={t(giftUnitKey(giftUnit))} />
        )}
      </LiveFigures>
      <EndLiveButton platform={platform} isEnding={isEnding} onEndLive={actions.onEndLive} />
    </div>
  );
}
