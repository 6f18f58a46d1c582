import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { mediaOpts } from '#launcher/data/media.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import { useSyllables } from '#launcher/kit/use-syllables.ts';
import { unlockPageAudio } from '#scenes/common/audio-context.ts';
import { useLuckyLayers } from '#scenes/lucky/stage-layers.tsx';
import { markPlay } from '#scenes/syllables/stage-texts.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { wordPlay } from '#shared/lucky/word-play.ts';

/** The plays in the preview. `livePlayId` is the play that the main process has on stage. */
export function usePreviewStage({ design, theme, sound }: LuckyStyle, livePlayId: string | undefined) {
  const { layers, show, fadeOut, preemptAll, remove } = useLuckyLayers();
  const sounds = useQuery(mediaOpts.userAudio).data;
  const words = { t: useT(), tCatalog: useTCatalog() };
  const mark = useSyllables();
  const [isAudible, setAudible] = useState(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another look ends the play
  useEffect(() => preemptAll, [design, theme, preemptAll]);
  // A mirrored play that is skipped ends here too.
  useEffect(() => (livePlayId ? () => fadeOut(livePlayId) : undefined), [livePlayId, fadeOut]);

  return {
    layers,
    remove,
    isAudible,
    mountPlay(play: LuckyPlayMessage): void {
      const winnerSoundUrl = sounds?.find(({ id }) => id === play.winnerAudioUploadId)?.url;
      show({ ...markPlay(wordPlay(play, words), mark), winnerSoundUrl });
    },
    /** Call it from a press: the preview is silent before the first. */
    unlockSound(): void {
      if (!sound.enabled) return;
      unlockPageAudio();
      setAudible(true);
    },
  };
}
