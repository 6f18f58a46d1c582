import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { MessageCheckResult } from '#shared/tts/message-check.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { voiceFor } from '#shared/tts/voice-for.ts';
import { voiceName } from '../model/catalogue.ts';
import type { Preview } from '../model/use-preview.ts';
import type { TtsIconName } from '../parts.tsx';
import { PlayIcon, TtsIcon } from '../parts.tsx';
import { reasonWords } from './check-words.ts';
import styles from './rules.module.css';

interface LineProps {
  icon: TtsIconName;
  tone?: 'pass' | 'fail';
  title: string;
  detail: string;
  children?: ReactNode;
}

const Line = ({ icon, tone, title, detail, children }: LineProps) => (
  <div className={styles.verdict} data-state={tone}>
    <TtsIcon name={icon} />
    <p className="ellipsis" role="status" title={`${title} · ${detail}`}>
      <b>{title}</b> · {detail}
    </p>
    {children}
  </div>
);

interface Props {
  result: MessageCheckResult;
  settings: TtsSettings;
  /** Whose message it has to be. */
  ends: string;
  preview: Preview;
}

export function Verdict({ result, settings, ends, preview }: Props) {
  const t = useT();
  if (result.kind === 'fail') {
    const title = t('Skipped at step {step}', { step: result.failure.step });
    return <Line icon="x" tone="fail" title={title} detail={reasonWords(result.failure, t).long} />;
  }
  if (!settings.enabled) {
    const detail = result.kind === 'empty' ? t('type a message to test steps 1–5') : t('it passes steps 1–3');
    return <Line icon="power" title={t('Not read: text to speech is off')} detail={detail} />;
  }
  if (result.kind === 'empty') {
    return (
      <Line
        icon="chat"
        title={t('Type a message above')}
        detail={t('see if it would be read, and hear it')}
      />
    );
  }

  const isPlaying = preview.playingKey === 'tester';
  const title = settings.randomMode
    ? t('Would be read in a random voice')
    : t('Would be read in {voice}', { voice: voiceName(settings.voice, t) });
  return (
    <Line icon="speaker" tone="pass" title={title} detail={ends}>
      <Button
        size="small"
        icon={<PlayIcon playing={isPlaying} />}
        title={t('Plays this message in your voice through your sound output.')}
        onClick={() =>
          preview.toggle({ key: 'tester', voice: voiceFor(undefined, settings), text: result.spoken })
        }
      >
        {isPlaying ? t('Stop') : t('Hear it')}
      </Button>
    </Line>
  );
}
