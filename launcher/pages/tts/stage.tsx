/*
 * Shows the voice that reads chat, with its preview, the way to change it, the switch between one
 * voice and a random one, and the speech status. `TtsStage` measures the slot meant for the status
 * and decides from its width whether the full block fits; if not, a short button and a failure
 * line stand in for it. Settings may still be loading, so the parts that render without them have
 * their own fallbacks. Edits leave as patches through `onChange`, and the chooser is opened
 * through `onChoose`.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { commaList } from '#launcher/kit/format.ts';
import { Skeleton } from '#launcher/kit/skeleton.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { voiceFor } from '#shared/tts/voice-for.ts';
import { findVoiceById, voicesForLanguage } from '#shared/tts/voices.ts';
import {
  kindVoiceLabel,
  languageFlag,
  languageLabel,
  RANDOM_POOL,
  VOICE_TOTAL,
  voiceFlag,
  voiceName,
} from './model/catalogue.ts';
import type { OpenChooser } from './model/use-chooser-target.ts';
import type { Preview } from './model/use-preview.ts';
import type { SettingsProps } from './model/use-tts-model.ts';
import { Flag, PlayIcon, TtsIcon, VoiceAvatar } from './parts.tsx';
import styles from './stage.module.css';
import { FailureLine, StageStatus } from './stage-status.tsx';

/**
 * Narrower than this, the slot stays empty: `Identity` gets the button to turn speech on and
 * `FailureLine` takes over the failure notice.
 */
const MIN_STATUS_WIDTH = 250;
/**
 * Goes to `onChoose` and marks the button as `data-opener`; the two have to be the same string.
 */
const OPENER = 'stage';

const NAMED_IN_POOL = RANDOM_POOL.filter(({ category }) => category !== 'Standard');
const STANDARD_IN_POOL = RANDOM_POOL.filter(({ category }) => category === 'Standard');
/**
 * A Map keeps the last value set for a key, in the place of the first. Voices a and b with the
 * same flag leave only b, standing where a was.
 */
const ONE_PER_FLAG = [...new Map(STANDARD_IN_POOL.map((voice) => [voiceFlag(voice), voice])).values()];

interface Props extends Pick<SettingsProps, 'onChange'> {
  /** Undefined while they load. */
  settings: TtsSettings | undefined;
  /**
   * Drawn twice from the same `src`, as a backdrop and as the picture itself; only the picture
   * reports `onError`.
   */
  art: { src: string; onError: () => void } | null;
  preview: Preview;
  onChoose: OpenChooser;
  onOpenSettings: () => void;
}

/** The voice that reads the chat. */
export function TtsStage({ settings, art, preview, onChange, onChoose, onOpenSettings }: Props) {
  const t = useT();
  // The element is held in state, not in a ref, so that mounting it renders again and its width
  // gets measured.
  const [slot, setSlot] = useState<HTMLElement | null>(null);
  const hasRoom = useBoxSize(slot).width >= MIN_STATUS_WIDTH;
  const turnOn = () => onChange({ enabled: true });
  // The slot stays mounted even when it is empty. Its width decides whether the status fits, so
  // removing it would leave nothing to measure, and a live region has to be there before its
  // content changes to be announced.
  return (
    <section className={styles.stage} aria-label={t('Voice')} data-off={settings?.enabled === false}>
      {art && <img className={styles.ambient} src={art.src} alt="" draggable={false} />}
      <div className={styles.content}>
        <Orb settings={settings} />
        {settings ? (
          <Identity
            settings={settings}
            preview={preview}
            onChoose={onChoose}
            onTurnOn={hasRoom ? null : turnOn}
          />
        ) : (
          <div className={styles.loading} role="status" aria-label={t('Loading your voice')}>
            <Skeleton width="30%" />
            <Skeleton width="65%" height={28} />
            <Skeleton width="50%" />
          </div>
        )}
        <div ref={setSlot} className={styles.slot} aria-live="polite">
          {settings && hasRoom && <StageStatus isOn={settings.enabled} onTurnOn={turnOn} />}
        </div>
        <Mode settings={settings} onChange={onChange} />
        {preview.error?.scope === 'main' ? (
          <SmallPrint tone="bad">
            {preview.error.message}{' '}
            <Button look="link" onClick={onOpenSettings}>
              {t('Sound output settings')}
            </Button>
          </SmallPrint>
        ) : (
          !hasRoom && <FailureLine />
        )}
      </div>
      {art && <img className={styles.art} {...art} alt="" draggable={false} />}
    </section>
  );
}

/**
 * Comparing with `false` leaves the flag out while settings load as well as in random mode. The
 * flag is the voice's own if it has one, then that of its language, and for an unknown voice id
 * that of the language in settings.
 */
function Orb({ settings }: Pick<Props, 'settings'>) {
  const voice = settings && findVoiceById(settings.voice);
  return (
    <span className={styles.orb}>
      <TtsIcon name={settings?.randomMode ? 'dice' : 'wave'} />
      {settings?.randomMode === false && (
        <Flag src={(voice && voiceFlag(voice)) || languageFlag(voice?.language ?? settings.language)} />
      )}
    </span>
  );
}

interface IdentityProps extends Pick<Props, 'preview' | 'onChoose'> {
  settings: TtsSettings;
  /** Given while the status, which has a button of its own, has no room. */
  onTurnOn: (() => void) | null;
}

/**
 * The language link and the second button share `choose`, so both open the same chooser. The texts
 * that say 11 voices are fixed strings and have to be kept in step with `RANDOM_POOL`.
 */
function Identity({ settings, preview, onChoose, onTurnOn }: IdentityProps) {
  const t = useT();
  const { enabled, randomMode } = settings;
  // The play button passes this same key to `preview.toggle`; with another key there, the button
  // wouldn't turn into "Stop".
  const isPlaying = preview.playingKey === 'hero';
  const choose = () => onChoose({ kind: 'global', pool: randomMode }, OPENER);
  const caption = enabled ? t('Chat is read in') : t('Chat will be read in');
  const name = randomMode ? t('A random voice') : voiceName(settings.voice, t);
  const playLabel = randomMode ? t('Hear one') : t('Preview');
  return (
    <div className={styles.identity}>
      <p className={styles.caption}>{randomMode ? t('Each message is read in') : caption}</p>
      <h2 className="ellipsis" title={name}>
        {name}
      </h2>
      {randomMode ? <PoolLine /> : <VoiceLine settings={settings} onChoose={choose} />}
      <div className={styles.actions}>
        <Button
          look="primary"
          size="small"
          icon={<PlayIcon playing={isPlaying} />}
          title={randomMode ? t('Plays one of the 11 voices in the mix') : undefined}
          onClick={() => preview.toggle({ key: 'hero', voice: voiceFor(undefined, settings) })}
        >
          {isPlaying ? t('Stop') : playLabel}
        </Button>
        <Button size="small" data-opener={OPENER} onClick={choose}>
          {randomMode ? t('See the 11 voices') : t('Change voice')}
          <TtsIcon name="right" />
        </Button>
        {!enabled && onTurnOn && (
          <Button size="small" icon={<TtsIcon name="power" />} onClick={onTurnOn}>
            {t('Turn on')}
          </Button>
        )}
      </div>
    </div>
  );
}

/**
 * The text counts every standard voice, but the faces show one for each flag. Six standard voices
 * with two flags between them would give two faces and the number 6.
 */
function PoolLine() {
  const t = useT();
  const words = t('{names} and {count} standard voices', {
    names: commaList(NAMED_IN_POOL.map(({ label }) => t(label))),
    count: STANDARD_IN_POOL.length,
  });
  return (
    <p className={styles.line}>
      <span className={styles.faces}>
        {[...NAMED_IN_POOL, ...ONE_PER_FLAG].map((voice) => (
          <VoiceAvatar key={voice.id} voice={voice} size="sm" />
        ))}
      </span>
      <span className="ellipsis" title={words}>
        {words}
      </span>
    </p>
  );
}

/**
 * A voice id that isn't found falls back to the language in settings and has no kind, which is
 * then left out of both the line and its tooltip.
 */
function VoiceLine({ settings, onChoose }: { settings: TtsSettings; onChoose: () => void }) {
  const t = useT();
  const voice = findVoiceById(settings.voice);
  const code = voice?.language ?? settings.language;
  const language = t(languageLabel(code));
  const kind = voice && t(kindVoiceLabel(voice.category));
  const among = t('1 of {count} {language} voices', { count: voicesForLanguage(code).length, language });
  return (
    <p className={styles.line}>
      <Button look="link" onClick={onChoose}>
        {language}
      </Button>
      <span className="ellipsis" title={kind ? `${kind} · ${among}` : among}>
        {kind && `· ${kind} `}
        <span className={styles.among}>· {among}</span>
      </span>
    </p>
  );
}

/**
 * While settings load, the switch is disabled and rests on 'one', without a voice name.
 */
function Mode({ settings, onChange }: Pick<Props, 'settings' | 'onChange'>) {
  const t = useT();
  const option = (value: string, icon: 'one' | 'dice', title: string, detail?: string) => ({
    value,
    icon: <TtsIcon name={icon} />,
    label: (
      <>
        {title} <small className="ellipsis">{detail}</small>
      </>
    ),
  });
  // In random mode no single voice is in use, so this option tells how many there are to pick from
  // instead of naming one.
  const oneVoice = settings?.randomMode
    ? t('Pick any of {count}', { count: VOICE_TOTAL })
    : settings && voiceName(settings.voice, t);
  return (
    <div className={styles.mode}>
      <p className="ellipsis" aria-hidden>
        {t('Voice for each message')}
      </p>
      <Segmented
        label={t('Voice for each message')}
        options={[
          option('one', 'one', t('One voice'), oneVoice),
          option('random', 'dice', t('Random voice'), t('{count}-voice mix', { count: RANDOM_POOL.length })),
        ]}
        value={settings?.randomMode ? 'random' : 'one'}
        disabled={!settings}
        onChange={(mode) => onChange({ randomMode: mode === 'random' })}
      />
    </div>
  );
}
