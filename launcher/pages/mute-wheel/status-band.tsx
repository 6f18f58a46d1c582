/*
 * Shows a row of facts about the wheel: whether it is off, whether it is live, how many triggers
 * are enabled on the active platform and the recommended source size. Live state and platform come
 * from hooks, the rest from props, and the guide button just calls back.
 */
import { platformLabel, useActivePlatform } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { MuteWheelTrigger } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_SOURCE_SIZE as SOURCE } from '#shared/mute-wheel/style.ts';
import { useMuteWheelLiveState } from './live-wheel.ts';
import styles from './mute-wheel.module.css';
import { platformTriggers } from './mute-wheel-editing.ts';

interface Props {
  isOff: boolean;
  /** Undefined until the wheel is loaded. */
  triggers: readonly MuteWheelTrigger[] | undefined;
  onOpenGuide: () => void;
}

export function StatusBand({ isOff, triggers, onOpenGuide }: Props) {
  const t = useT();
  const platform = useActivePlatform();
  // No state yet gives undefined, which reads as not live.
  const isLive = useMuteWheelLiveState()?.live;
  // The empty fallback counts 0 during loading, but that isn't shown, because the pill waits for
  // `triggers`.
  const count = platformTriggers(triggers ?? [], platform).filter(({ enabled }) => enabled).length;
  return (
    <div className={styles.band}>
      {isOff && <Pill tone="warn">{`${t('Mute Wheel')} · ${t('Off')}`}</Pill>}
      <Pill tone={isLive ? 'ok' : 'off'}>{isLive ? t('Live') : t('Not live')}</Pill>
      {triggers && (
        <Pill tone={count > 0 ? 'ok' : 'warn'}>
          {t('Triggers on {platform}: {count}', { platform: platformLabel(platform), count })}
        </Pill>
      )}
      <p>
        {t('Recommended size: {size}', { size: `${SOURCE.width} × ${SOURCE.height}` })}
        {' · '}
      </p>
      <Button look="link" size="small" disabled={!triggers} onClick={onOpenGuide}>
        {t('How to add it')}
      </Button>
    </div>
  );
}
