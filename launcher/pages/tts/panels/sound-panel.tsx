import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { SettingsProps } from '../model/use-tts-model.ts';
import { TtsIcon } from '../parts.tsx';
import styles from './panels.module.css';

interface Props extends SettingsProps {
  /** Null once the slider is released. */
  onDragVolume: (volume: number | null) => void;
  onOpenSettings: () => void;
}

export function SoundPanel({ settings, onChange, onDragVolume, onOpenSettings }: Props) {
  const t = useT();
  const [dragged, setDragged] = useState<number | null>(null);
  const volume = dragged ?? settings.volume;
  const percent = t('{value}%', { value: Math.round(volume * 100) });
  function drag(value: number | null): void {
    setDragged(value);
    onDragVolume(value);
  }
  const output = (
    <Button look="link" onClick={onOpenSettings}>
      {t('your sound output')}
    </Button>
  );
  return (
    <Card title={t('How it sounds')}>
      <div className={styles.volume}>
        <TtsIcon name="speaker" />
        <Range
          label={t('Volume')}
          max={1}
          step={0.05}
          value={volume}
          valueText={percent}
          onChange={drag}
          onCommit={(released) => {
            onChange({ volume: released });
            drag(null);
          }}
        >
          {percent}
        </Range>
      </div>
      <div className={styles.pause}>
        <div>
          <b>{t('Pause between messages')}</b>
          <p>{rich(t('Plays through {output} in Settings'), { output })}</p>
        </div>
        <Stepper
          size="small"
          commitOnLeave
          label={t('Playback delay (seconds)')}
          lessLabel={t('Shorter pause (0.5 s)')}
          moreLabel={t('Longer pause (0.5 s)')}
          suffix={t('sec')}
          min={0}
          step={0.5}
          decimals={2}
          scale={1000}
          value={settings.playbackGapMs}
          onChange={(playbackGapMs) => onChange({ playbackGapMs })}
          onEmpty={() => onChange({ playbackGapMs: 0 })}
        />
      </div>
    </Card>
  );
}
