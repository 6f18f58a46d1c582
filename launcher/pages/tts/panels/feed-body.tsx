/*
 * Shows what was read aloud lately or, when there is nothing yet, a state that fits the moment.
 * Reads come first, then a waiting note if speech is on and the stream is live, and otherwise
 * faded-in examples with a button to hear a voice. Both lists go through the same component, which
 * measures its box and cuts the rows to what fits.
 */
import type { ReactNode } from 'react';
import { useState } from 'react';
import { useRecentReads } from '#launcher/data/tts-reads.ts';
import { Button } from '#launcher/kit/button.tsx';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { textKey } from '#shared/text-key.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { voiceFor } from '#shared/tts/voice-for.ts';
import { findVoiceById } from '#shared/tts/voices.ts';
import { useIsLive } from '../model/use-is-live.ts';
import type { Preview } from '../model/use-preview.ts';
import { PlayIcon, ReadTime, TtsIcon } from '../parts.tsx';
import styles from './feed.module.css';

/**
 * Also set as inline styles on the rows and the list, so the count below agrees with what is
 * drawn. A height or gap set elsewhere would break that.
 */
const ENTRY_HEIGHT = 34;
const GAP = 6;

/**
 * Marked for translation here and translated on render. The key also serves as the row's id, so
 * each sentence must differ.
 */
const EXAMPLES = [
  textKey('hello from the uk, love the stream'),
  textKey('what game is this, it looks so fun'),
  textKey('gg that was so close'),
  textKey('first time here, this is chaos'),
  textKey('that was hilarious, do it again'),
  textKey('how long have you been live today?'),
];

interface Entry {
  id: string | number;
  text: string;
  tag: ReactNode;
}

/** As many whole entries as fit. Without a label they are examples, and only decoration. */
function Entries({ label, entries }: { label?: string; entries: Entry[] }) {
  const [list, setList] = useState<HTMLElement | null>(null);
  const { height } = useBoxSize(list);
  // There is one gap fewer than there are rows, hence the added GAP: three rows take 3 × 34 + 2 ×
  // 6 = 114, and (114 + 6) / 40 is 3, while 113 leaves room for 2. Before the box is measured the
  // height is 0 or missing and the whole list is rendered.
  const shown = height ? Math.floor((height + GAP) / (ENTRY_HEIGHT + GAP)) : entries.length;
  return (
    <ol ref={setList} className={styles.entries} style={{ gap: GAP }} aria-label={label} aria-hidden={!label}>
      {entries.slice(0, shown).map(({ id, text, tag }) => (
        <li key={id} style={{ height: ENTRY_HEIGHT }}>
          <TtsIcon name="speaker" size={15} />
          <span className="ellipsis" title={text}>
            {text}
          </span>
          {tag}
        </li>
      ))}
    </ol>
  );
}

export function FeedBody({ settings, preview }: { settings: TtsSettings; preview: Preview }) {
  const t = useT();
  const reads = useRecentReads();
  const isLive = useIsLive();

  // Comes before the live check, so earlier reads stay visible after the stream has ended.
  if (reads.length) {
    const entries = reads.map(({ id, text, at }) => ({ id, text, tag: <ReadTime at={at} /> }));
    return <Entries label={t('Recently read')} entries={entries} />;
  }
  if (settings.enabled && isLive) {
    return (
      <div className={styles.waiting}>
        <EmptyState icon={<TtsIcon name="speaker" />} title={t('Nothing read yet')}>
          {t('Messages read aloud during this LIVE show up here, newest first.')}
        </EmptyState>
      </div>
    );
  }

  const isPlaying = preview.playingKey === 'feed';
  // False in random mode and undefined for an id that isn't found. In both cases the button says
  // "Hear one" and names no voice.
  const voice = !settings.randomMode && findVoiceById(settings.voice);
  const hear = voice ? t('Hear {voice}', { voice: t(voice.label) }) : t('Hear one');
  return (
    <>
      <Entries entries={EXAMPLES.map((id) => ({ id, text: t(id), tag: <small>{t('Example')}</small> }))} />
      <div className={styles.invitation}>
        <b>{t('Nothing read yet')}</b>
        <p>
          {settings.enabled
            ? t('Go LIVE and every message read aloud shows up here.')
            : t("Turn on text to speech and every message read while you're LIVE shows up here.")}
        </p>
        <Button
          size="small"
          icon={<PlayIcon playing={isPlaying} />}
          onClick={() => preview.toggle({ key: 'feed', voice: voiceFor(undefined, settings) })}
        >
          <span className="ellipsis">{isPlaying ? t('Stop') : hear}</span>
        </Button>
      </div>
    </>
  );
}
