import type { CSSProperties } from 'react';
import { priceText, Unit } from '#launcher/features/pickers/gifts/price.tsx';
import { PlayProgress } from '#launcher/features/pickers/sounds/play-progress.tsx';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { coinRangeShort } from '#launcher/features/rules/coin-range.ts';
import { Question } from '#launcher/features/rules/editor-frame.tsx';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { SoundDraft } from '../model/drafts.ts';
import { isByValue, soundPayload } from '../model/drafts.ts';
import { positionOf, previewKeys, progressOf, usePreview } from '../model/preview.tsx';
import { giftOf, glowFor, rangeOf } from '../model/rules.ts';
import type { Catalog } from '../model/use-page-data.ts';
import { percentOf, previewLabel, TRIGGER_LABELS, withWait } from '../model/words.ts';
import { Note, OutputLine, SIcon, SPlay } from '../parts.tsx';
import { TestBox } from './editor-sheet.tsx';
import styles from './previews.module.css';
import { draftName } from './sentence.tsx';

/** The sound as a key, to be heard before it is saved. */
export function KeyQuestion({
  draft,
  catalog,
  onOpenAudioSettings,
}: {
  draft: SoundDraft;
  catalog: Catalog;
  onOpenAudioSettings: () => void;
}) {
  const t = useT();
  const player = usePreview();
  const { platform } = catalog;
  const rule = soundPayload(draft);
  const gift = giftOf(rule, catalog.giftMap);
  const sound = catalog.soundOf(draft);
  const name = draftName(draft, catalog);
  const price = isByValue(draft)
    ? coinRangeShort(rangeOf(draft))
    : gift && priceText(gift.coinValue, platform);
  const position = positionOf(player, previewKeys.draft);
  const isPlaying = position !== null;
  const hear = {
    disabled: !sound,
    onClick: () => sound && player.toggle(previewKeys.draft, sound.url, draft.volume),
  };

  return (
    <Question
      n={2}
      title={draft.id ? t('Your key') : t('Your new key')}
      sub={t('How it looks on your soundboard')}
    >
      <div className={styles.stage} style={{ '--glow': glowFor(rule) } as CSSProperties}>
        <div
          className={styles.pad}
          data-playing={isPlaying || undefined}
          data-off={!draft.enabled || undefined}
        >
          <div className={styles.padTop}>
            <span className={styles.chip}>
              {price && <Unit platform={platform} />}
              {price ?? t(TRIGGER_LABELS[draft.trigger])}
            </span>
            <i className={styles.mark} />
          </div>
          <div className={styles.key}>
            <TriggerToken trigger={draft.trigger} gift={gift} size={96} />
            <IconButton label={previewLabel(name, isPlaying)} {...hear}>
              <SPlay stop={isPlaying} />
            </IconButton>
          </div>
          <b className="ellipsis" title={name}>
            {name}
          </b>
          <p>
            <SIcon name="note" size={14} />
            <span className="ellipsis">{sound?.originalName ?? t('No sound')}</span>
          </p>
          <p>
            <SIcon name="speaker" size={14} />
            {withWait(t('{value}%', { value: percentOf(draft.volume) }), draft.cooldownMs)}
          </p>
          {position && <PlayProgress part={progressOf(position)} />}
        </div>
      </div>
      <OutputLine onChange={onOpenAudioSettings} />
      <Note className={styles.overlapNote}>
        {t(
          "Plays alongside your game events and is never cut off by Sound overlap. On stream it plays only while you're LIVE.",
        )}
      </Note>
      <TestBox text={t('Hear it now plays it through your speakers, as your viewers will hear it.')}>
        <Button icon={<SPlay stop={isPlaying} />} {...hear}>
          {isPlaying ? t('Stop') : t('Hear it now')}
        </Button>
      </TestBox>
    </Question>
  );
}
