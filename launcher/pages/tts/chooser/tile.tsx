import { commaList } from '#launcher/kit/format.ts';
import { useT } from '#launcher/kit/text.ts';
import { findVoiceById } from '#shared/tts/voices.ts';
import { isInRandomPool, kindName, languageLabel } from '../model/catalogue.ts';
import { PlayIcon, TtsIcon, VoiceAvatar, Wave } from '../parts.tsx';
import styles from './library.module.css';

const PLAYING_WAVE = [5, 10, 7, 12];

interface Props {
  /** A voice, or the random choice. */
  id: string;
  height: number;
  selected: boolean;
  inUse: boolean;
  playing: boolean;
  /** Search results come from all languages. */
  showLang: boolean;
  /** The random choice's second line. */
  randomText: string;
  onPick: () => void;
}

export function Tile({ id, height, selected, inUse, playing, showLang, randomText, onPick }: Props) {
  const t = useT();
  const voice = findVoiceById(id);
  const name = voice ? t(voice.label) : t('Random voice');
  const language = voice && showLang ? `${t(languageLabel(voice.language))} · ` : '';
  const detail = voice ? language + t(kindName(voice.category)) : randomText;
  return (
    <button
      type="button"
      className={styles.tile}
      style={{ height, gridColumn: voice ? undefined : 'span 2' }}
      title={name}
      aria-pressed={selected}
      onClick={onPick}
    >
      <span className="visually-hidden">{commaList([name, detail, ...(inUse ? [t('In use')] : [])])}</span>
      <VoiceAvatar voice={voice} />
      <span className={styles.words} aria-hidden>
        <b className="two-lines">{name}</b>
        {playing ? (
          <small>
            <Wave bars={PLAYING_WAVE} moving />
            <em>{t('Playing')}</em>
          </small>
        ) : (
          <small>
            {inUse && (
              <em>
                <TtsIcon name="check" size={13} />
                {t('In use')}
              </em>
            )}
            {isInRandomPool(id) && <TtsIcon name="dice" size={13} />}
            {!inUse && <span className="ellipsis">{detail}</span>}
          </small>
        )}
      </span>
      <PlayIcon playing={playing} size={15} />
    </button>
  );
}
