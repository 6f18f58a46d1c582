/*
 * Shows the pool that random mode draws from as a grid of voices to listen to. The measured height
 * gives the number of rows, fitMixTiles turns that into a number of voices, and a last cell stands
 * for the rest. With random mode off, the chosen voice leads the grid if it is in the pool, and a
 * link switches the mode on. Clicking a voice only previews it; the full choice opens in the
 * chooser.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { RANDOM_POOL } from '../model/catalogue.ts';
import type { OpenChooser } from '../model/use-chooser-target.ts';
import type { Preview } from '../model/use-preview.ts';
import type { SettingsProps } from '../model/use-tts-model.ts';
import { PlayIcon, TtsIcon, VoiceAvatar } from '../parts.tsx';
import { fitMixTiles } from './fit-mix-tiles.ts';
import styles from './panels.module.css';

/**
 * Used both for the grid's row height and for counting rows, so the two can't drift apart.
 */
const ROW_HEIGHT = { normal: 38, compact: 32 };
const GAP = 6;
const OPENER = 'mix';

interface Props extends SettingsProps {
  compact: boolean;
  preview: Preview;
  onChoose: OpenChooser;
}

/** The voices among which random mode picks. */
export function MixPanel({ settings, compact, preview, onChange, onChoose }: Props) {
  const t = useT();
  const [grid, setGrid] = useState<HTMLElement | null>(null);
  const { height } = useBoxSize(grid);
  const rowHeight = compact ? ROW_HEIGHT.compact : ROW_HEIGHT.normal;
  // As the last row has no gap after it, one GAP is added: at 38 a box of 170 gives 176 / 44 = 4
  // rows. A very low box still gets one row, and an unmeasured one gets a row per voice, so
  // nothing is cut before the first measurement.
  const rows = height ? Math.max(1, Math.floor((height + GAP) / (rowHeight + GAP))) : RANDOM_POOL.length;
  // Undefined in random mode, and also when the chosen voice isn't part of the pool.
  const current = settings.randomMode ? undefined : RANDOM_POOL.find(({ id }) => id === settings.voice);
  // Moved to the front because the grid keeps the first voices and cuts the rest; further back,
  // the current voice could vanish from a low panel.
  const voices = current ? [current, ...RANDOM_POOL.filter((voice) => voice !== current)] : RANDOM_POOL;
  // For 11 voices in 4 rows with a current one there are 4 × 2 - 1 = 7 places, so 6 voices show
  // and the last cell reads "+5 more".
  const { shown, isWide } = fitMixTiles(voices.length, current !== undefined, rows);
  // Shared by "See all" and the "+ more" cell. Both name the first as the opener, as the cell
  // disappears when everything fits.
  const openPool = () => onChoose({ kind: 'global', pool: true }, OPENER);

  const actions = (
    <>
      {settings.randomMode && (
        <span className={styles.on} title={t('Random voice is on: each message gets one of these 11 voices')}>
          {t('On')}
        </span>
      )}
      <Button look="link" className={styles.seeAll} data-opener={OPENER} onClick={openPool}>
        {t('See all')}
        <TtsIcon name="right" />
      </Button>
    </>
  );
  return (
    <Card className={styles.mix} title={t('Random voice mix')} count={RANDOM_POOL.length} action={actions}>
      <p className={styles.about}>
        {settings.randomMode ? (
          t('Picked by Kelvori. One per message.')
        ) : (
          <>
            <b>{t('Off')}</b> · {compact ? t('One voice is on') : t("you're using One voice")} ·{' '}
            <Button look="link" onClick={() => onChange({ randomMode: true })}>
              {t('Use Random voice')}
            </Button>
          </>
        )}
      </p>
      <div ref={setGrid} className={styles.mixGrid} style={{ gridAutoRows: rowHeight, gap: GAP }}>
        {voices.slice(0, shown).map((voice) => {
          // Prefixed so that the same voice previewed from another panel doesn't light up here.
          const key = `mix:${voice.id}`;
          const name = t(voice.label);
          const isPlaying = preview.playingKey === key;
          // The badge needs the wide cell. With a single row the current voice stays marked by
          // data-current alone.
          const hasBadge = voice === current && isWide;
          return (
            <button
              key={key}
              type="button"
              title={name}
              data-current={voice === current}
              data-wide={hasBadge}
              data-playing={isPlaying}
              onClick={() => preview.toggle({ key, voice: voice.id })}
            >
              <span className="visually-hidden">
                {isPlaying ? t('Stop {name}', { name }) : t('Play {name}', { name })}
              </span>
              <VoiceAvatar voice={voice} size="sm" />
              <b className="ellipsis" aria-hidden>
                {name}
              </b>
              {hasBadge && <small aria-hidden>{t('Your voice')}</small>}
              <PlayIcon playing={isPlaying} size={13} />
            </button>
          );
        })}
        {shown < voices.length && (
          <button type="button" className={styles.more} onClick={openPool}>
            {t('+{count} more', { count: voices.length - shown })}
          </button>
        )}
      </div>
    </Card>
  );
}
