/*
 * Runs the two ways of adding sounds, the file picker and a drop, and keeps the last error for the
 * panel. Both give `run` a promise of a message or null, so failures arrive as text and not as
 * rejections.
 */
import { useState } from 'react';
import { useIsAddingSounds, usePickAndUploadAudio, useUploadAudioFile } from '#launcher/data/media.ts';
import { untilAnswered } from '#launcher/data/saving/lanes.ts';
import { markAccount } from '#launcher/data/sign-in.ts';
import { uploadErrorText } from '#launcher/features/pickers/sounds/sound-words.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import { batchUploadErrorText, uploadBatch } from './batch-upload.ts';

export function useLibraryUpload() {
  const t = useT();
  const pickAudio = usePickAndUploadAudio();
  const uploadFile = useUploadAudioFile();
  const busy = useIsAddingSounds();
  const [error, setError] = useState<string | null>(null);
  const isMounted = useIsMounted();

  /** `upload` resolves to what went wrong. */
  async function run(upload: Promise<string | null>): Promise<void> {
    setError(null);
    // A log-out asks before it loses the rest.
    const message = await untilAnswered(upload);
    setError(message);
    // Once the panel is gone nobody sees its error state, so the message goes to a toast.
    if (message && !isMounted()) notify.error(message);
  }

  return {
    busy,
    error,
    dismiss: () => setError(null),
    choose: () =>
      run(
        pickAudio.mutateAsync().then(
          () => null,
          (failure: unknown) => uploadErrorText(failure, t),
        ),
      ),
    drop(files: File[]) {
      // Taken before the first upload. It is asked again before each file and once more at the
      // end, so a batch that outlives its account leaves no message for the next one.
      const isSameAccount = markAccount();
      return run(
        uploadBatch(files, uploadFile.mutateAsync, isSameAccount).then((notAdded) =>
          isSameAccount() ? batchUploadErrorText(notAdded, files.length, t) : null,
        ),
      );
    },
  };
}
