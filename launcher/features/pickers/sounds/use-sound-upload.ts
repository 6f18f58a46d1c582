import { useRef, useState } from 'react';
import { usePickAndUploadAudio, useUploadAudioFile } from '#launcher/data/media.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import { isCancelled, uploadErrorText } from './sound-words.ts';

interface Options {
  /** Called as it was when the upload began, and after the sound has joined the cached library. */
  onUploaded?: (sound: AudioUpload) => void;
  /** For a page that shows the failure as a toast. */
  onFailed?: (text: string) => void;
  describe?: (error: unknown, t: Translate, fileName?: string) => string | null;
}

/** Adds one sound to the library, from the file dialog or a drop. Both resolve to the sound, or to null. */
export function useSoundUpload({ onUploaded, onFailed, describe = uploadErrorText }: Options = {}) {
  const t = useT();
  const pickAudio = usePickAndUploadAudio();
  const uploadFile = useUploadAudioFile();
  const [error, setError] = useState<string | null>(null);
  const isRunning = useRef(false);

  async function run(
    upload: () => Promise<AudioUpload | null>,
    fileName?: string,
  ): Promise<AudioUpload | null> {
    if (isRunning.current) return null;
    isRunning.current = true;
    setError(null);
    const sound = await upload().catch((failure: unknown) => {
      const text = isCancelled(failure) ? null : describe(failure, t, fileName);
      setError(text);
      if (text) onFailed?.(text);
      return null;
    });
    isRunning.current = false;
    if (sound) onUploaded?.(sound);
    return sound;
  }

  return {
    busy: pickAudio.isPending || uploadFile.isPending,
    /** Stays until the next upload begins. */
    error,
    pick: () => run(() => pickAudio.mutateAsync()),
    /** Takes the first file only. */
    drop: async ([file]: readonly File[]) =>
      file ? run(() => uploadFile.mutateAsync(file), file.name) : null,
  };
}
