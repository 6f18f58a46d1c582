/*
 * Tells whether chat is being read, as a full status block or as one line about a failure. Both
 * take the failure flag from the same hook, so they can't disagree. The block tests its cases in
 * order and returns at the first match: turned off, failing, last message read, and then ready or
 * waiting for a LIVE.
 */
import { platformLabel, useActivePlatform, useLiveStatus } from '#launcher/data/live.ts';
import { useRecentReads } from '#launcher/data/tts-reads.ts';
import { Button } from '#launcher/kit/button.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useIsLive } from './model/use-is-live.ts';
import { ReadTime, TtsIcon, Wave } from './parts.tsx';
import styles from './stage.module.css';

const READ_WAVE = [6, 12, 9, 14, 7];

/**
 * Status that hasn't loaded counts as not failing, so no error flashes up meanwhile.
 */
const useIsFailing = (): boolean => useLiveStatus().data?.isSpeechFailing === true;

/** The most important status, for where there is no room for the others. */
export function FailureLine() {
  const t = useT();
  return (
    useIsFailing() && (
      <SmallPrint tone="bad">
        <b>{t('Not reading chat')}</b> · {t('Something went wrong on our side.')}
      </SmallPrint>
    )
  );
}

/** What speech is doing right now. */
export function StageStatus({ isOn, onTurnOn }: { isOn: boolean; onTurnOn: () => void }) {
  // The hooks all run before the first early return, since React needs the same hooks on every
  // render.
  const t = useT();
  const isLive = useIsLive();
  const platform = platformLabel(useActivePlatform());
  const isFailing = useIsFailing();
  const [lastRead] = useRecentReads();

  // Being off comes first, so a failure isn't reported to someone who has speech turned off.
  if (!isOn) {
    return (
      <div className={styles.status}>
        <b>{t('Not reading chat')}</b>
        <p>{t("Turn it on to hear your chat read aloud while you're LIVE.")}</p>
        <Button size="small" icon={<TtsIcon name="power" />} onClick={onTurnOn}>
          <span className="ellipsis">{t('Turn on text to speech')}</span>
        </Button>
      </div>
    );
  }
  if (isFailing) {
    return (
      <div className={styles.status}>
        <b>{t('Not reading chat')}</b>
        <p>{t('Something went wrong on our side. Your games, gifts and LIVE still work.')}</p>
      </div>
    );
  }
  // Outside a LIVE an earlier read is passed over, and a LIVE without reads falls through to the
  // text below.
  if (isLive && lastRead) {
    return (
      <div className={styles.status}>
        <b>
          <Wave bars={READ_WAVE} />
          {t('Last read')}
          <ReadTime at={lastRead.at} />
        </b>
        <p>{lastRead.text}</p>
      </div>
    );
  }
  return (
    <div className={styles.status}>
      <b>{isLive ? t('Reading your chat') : t('Waiting for your LIVE')}</b>
      <p>
        {isLive
          ? t('Messages that pass the rules below are read aloud as they come in.')
          : t('Chat is read aloud as soon as you go LIVE on {platform}.', { platform })}
      </p>
    </div>
  );
}
