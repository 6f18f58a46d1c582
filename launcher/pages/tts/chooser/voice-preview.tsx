import { useId } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { textKey } from '#shared/text-key.ts';
import { TTS_GENERATION_LIMITS } from '#shared/tts/generation.ts';
import { findVoiceById } from '#shared/tts/voices.ts';
import { kindVoiceLabel, languageLabel, voiceName } from '../model/catalogue.ts';
import { BigAvatar, PlayIcon, Wave } from '../parts.tsx';
import styles from './chooser.module.css';
import { RANDOM_CHOICE } from './sections.ts';

export const PREVIEW_PHRASES = [
  textKey('Welcome in, grab a seat!'),
  textKey('Thanks for the Rose!'),
  textKey('GG, that was close'),
] as const;

const PREVIEW_WAVE = [6, 12, 20, 14, 26, 18, 10, 22, 28, 16, 8, 14, 24, 12, 6, 10, 18, 8, 5, 9, 6, 12, 7, 5];
const DIMMED_AT_REST = 10;

interface Props {
  candidate: string;
  /** The random choice's second line. */
  randomText: string;
  isPlaying: boolean;
  text: string;
  onText: (text: string) => void;
  onToggle: () => void;
  onPhrase: (phrase: string) => void;
}

/** The selected voice, and what it says. */
export function VoicePreview(props: Props) {
  const { candidate, randomText, isPlaying, text, onText, onToggle, onPhrase } = props;
  const t = useT();
  const id = useId();
  const voice = findVoiceById(candidate);
  const isRandom = candidate === RANDOM_CHOICE;
  return (
    <>
      <div className={styles.candidate}>
        <BigAvatar voice={voice} />
        <div>
          <h2>{isRandom ? t('Random voice') : voiceName(candidate, t)}</h2>
          <p>
            {isRandom && randomText}
            {voice && `${t(languageLabel(voice.language))} · ${t(kindVoiceLabel(voice.category))}`}
          </p>
        </div>
        <Wave bars={PREVIEW_WAVE} dim={isPlaying ? 0 : DIMMED_AT_REST} moving={isPlaying} />
      </div>
      <form
        className={styles.say}
        onSubmit={(event) => {
          event.preventDefault();
          onToggle();
        }}
      >
        <label htmlFor={id}>{t('Hear it say')}</label>
        <TextInput
          id={id}
          label={t('Preview text')}
          maxLength={TTS_GENERATION_LIMITS.text.max}
          autoComplete="off"
          value={text}
          onChange={onText}
        />
        <Button type="submit" size="small" icon={<PlayIcon playing={isPlaying} />}>
          <span>{isPlaying ? t('Stop') : t('Play')}</span>
        </Button>
        <Chips
          label={t('Hear it say')}
          options={PREVIEW_PHRASES.map((phrase) => ({ value: phrase, label: t(phrase) }))}
          value={PREVIEW_PHRASES.find((phrase) => t(phrase) === text) ?? null}
          onChange={(phrase) => onPhrase(t(phrase))}
        />
        <p>{t("Previews play through your sound output. If you're LIVE, viewers can hear them.")}</p>
      </form>
    </>
  );
}
