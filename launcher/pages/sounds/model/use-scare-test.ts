import { useTestJumpscare } from '#launcher/data/sounds.ts';
import { playAudioWithRetry } from '#launcher/features/sound/remote-sound.ts';
import type { JumpscareMapping } from '#shared/rules/effects.ts';
import type { ScareDraft } from './drafts.ts';
import type { Catalog } from './use-page-data.ts';

/** Sets a scare off as it is, saved or not. Its sound is no preview: it plays to its end. */
export function useScareTest({ soundOf }: Catalog) {
  const show = useTestJumpscare();
  return (scare: ScareDraft | JumpscareMapping): void => {
    const { mediaUrl, mediaType, displayDurationMs, mediaSize } = scare;
    const sound = soundOf(scare);
    if (sound) playAudioWithRetry(sound.url, scare.volume);
    if (mediaUrl) show.mutate({ mediaUrl, mediaType, displayDurationMs, mediaSize });
  };
}
