/*
 * Puts the voice chooser together for one target: the streamer's own voice, a viewer who has an
 * override, or a viewer being added. Browsing holds the candidate; picking a tile selects and
 * plays it, and the decision part turns it into a choice. The preview player comes from outside,
 * so sounds started here carry a key prefix and a scope that tell them apart from others. Save
 * errors are kept here because playing a voice has to clear them.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { hasOpenLayer } from '#launcher/kit/layers/stack.ts';
import { useT } from '#launcher/kit/text.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { voiceFor } from '#shared/tts/voice-for.ts';
import { findVoiceById } from '#shared/tts/voices.ts';
import { randomVoiceText } from '../model/catalogue.ts';
import type { VoiceChooserTarget } from '../model/use-chooser-target.ts';
import type { Preview } from '../model/use-preview.ts';
import type { SettingsProps } from '../model/use-tts-model.ts';
import styles from './chooser.module.css';
import { Decision } from './decision.tsx';
import { LanguageRail } from './filters.tsx';
import { Library } from './library.tsx';
import { RANDOM_CHOICE } from './sections.ts';
import { useBrowsing } from './use-browsing.ts';
import { PREVIEW_PHRASES, VoicePreview } from './voice-preview.tsx';

/**
 * With it, 'ch:en_us_002' marks the tile en_us_002 as playing, while a key without the prefix
 * marks none.
 */
const KEY_PREFIX = 'ch:';

interface Props extends SettingsProps {
  target: VoiceChooserTarget;
  narrow: boolean;
  preview: Preview;
  /**
   * Null stands for a random voice. It is called just before `onClose`.
   */
  onPickedForAdd: (voice: string | null) => void;
  onClose: () => void;
}

/** What the target has now; null for the streamer's voice in random mode. */
function choiceInUse(target: VoiceChooserTarget, { voice, randomMode }: TtsSettings): string | null {
  if (target.kind === 'global') return randomMode ? null : voice;
  // A viewer without a voice counts as random. The random choice has a tile of its own there, so
  // this gives that tile's id; the global list offers no such tile, hence the null above.
  return (target.kind === 'viewer' ? target.override.voice : target.voice) ?? RANDOM_CHOICE;
}

/** The chooser is no layer, so it takes only an Escape that nothing else wants. */
function useEscape(onEscape: () => void): void {
  // An effect event sees the latest `onEscape`, so the window listener is attached only once. The
  // check for composing leaves alone an Escape that cancels text in an input method.
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'Escape' && !event.defaultPrevented && !event.isComposing && !hasOpenLayer())
      onEscape();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => onKey(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);
}

/** Browses and plays the voices. Nothing changes before the commit button is pressed. */
export function TtsChooser({ narrow, preview, ...decision }: Props) {
  const t = useT();
  const { settings, target, onClose } = decision;
  const inUse = choiceInUse(target, settings);
  // Null in global random mode, so no language is marked as in use. An id that isn't found among
  // the voices falls back to the language in the settings.
  const inUseLanguage = inUse && (findVoiceById(inUse)?.language ?? settings.language);
  // In global random mode the stored voice becomes the candidate although nothing is in use. The
  // commit button then stays enabled, as that voice differs from null.
  const browsing = useBrowsing({
    language: inUseLanguage ?? settings.language,
    isPool: target.kind === 'global' && target.pool,
    candidate: inUse ?? settings.voice,
    offersRandom: target.kind !== 'global',
  });
  const { candidate, filter } = browsing;
  const randomText = randomVoiceText(settings, t);
  const [text, setText] = useState(() => t(PREVIEW_PHRASES[0]));
  const [saveError, setSaveError] = useState<string | null>(null);
  const playingId = preview.playingKey?.startsWith(KEY_PREFIX)
    ? preview.playingKey.slice(KEY_PREFIX.length)
    : null;

  useEscape(onClose);
  // Runs on unmounting only, with the preview of the last render rather than that of the first.
  const leave = useEffectEvent(() => preview.leave('chooser'));
  useEffect(() => () => leave(), []);

  // The random choice is no voice, so `voiceFor` supplies one to play, while the key keeps the
  // tile's id and that tile shows as playing. Blank text is replaced by the first phrase.
  function hear(how: 'play' | 'toggle', id: string, words = text): void {
    setSaveError(null);
    preview[how]({
      key: KEY_PREFIX + id,
      voice: id === RANDOM_CHOICE ? voiceFor({ voice: null }, settings) : id,
      text: words.trim() || t(PREVIEW_PHRASES[0]),
      scope: 'chooser',
    });
  }

  return (
    <div className={styles.chooser}>
      {!narrow && <LanguageRail filter={filter} inUseLanguage={inUseLanguage} onBrowse={browsing.browse} />}
      <Library
        browsing={browsing}
        narrow={narrow}
        inUse={inUse}
        inUseLanguage={inUseLanguage}
        playingId={playingId}
        randomText={randomText}
        onPick={(id) => {
          // The new candidate arrives with the next render, so the id is passed to `hear`
          // directly.
          browsing.select(id);
          hear('toggle', id);
        }}
        onShuffle={() => {
          const id = browsing.shuffle();
          if (id) hear('play', id);
        }}
      />
      <aside className={styles.preview} aria-label={t('Voice preview')}>
        <VoicePreview
          candidate={candidate}
          randomText={randomText}
          isPlaying={playingId === candidate}
          text={text}
          onText={setText}
          onToggle={() => hear('toggle', candidate)}
          onPhrase={(phrase) => {
            // `text` still has the old words until the next render, so the phrase goes along as an
            // argument.
            setText(phrase);
            hear('play', candidate, phrase);
          }}
        />
        <Decision
          {...decision}
          candidate={candidate}
          inUse={inUse}
          isPool={filter.isPool}
          error={saveError ?? (preview.error?.scope === 'chooser' ? preview.error.message : null)}
          onError={setSaveError}
        />
      </aside>
    </div>
  );
}
