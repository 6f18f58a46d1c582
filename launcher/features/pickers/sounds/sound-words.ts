import { IpcError } from '#launcher/data/ipc-error.ts';
import { AUDIO_TOO_LARGE, UNSUPPORTED_AUDIO_TYPE } from '#launcher/data/media.ts';
import { formatTenths } from '#launcher/kit/format.ts';
import type { Translate } from '#launcher/kit/text.ts';

const MEGABYTE = 1_048_576;

/** A file's name without its audio extension. */
export const soundName = (originalName: string): string =>
  originalName.replace(/\.(mp3|wav|ogg|webm|m4a)$/i, '');

export const sizeText = (bytes: number, t: Translate): string =>
  bytes < MEGABYTE
    ? t('{size} KB', { size: Math.round(bytes / 1024) })
    : t('{size} MB', { size: formatTenths(bytes / MEGABYTE) });

/** A closed file dialog is no failure. */
export const isCancelled = (error: unknown): boolean =>
  error instanceof IpcError && error.code === 'CANCELLED';

/** Why a sound wasn't added; null when there is nothing to say. */
export function uploadErrorText(error: unknown, t: Translate, fileName?: string): string | null {
  if (isCancelled(error)) return null;
  const code = error instanceof IpcError ? error.code : null;
  const message = error instanceof Error ? error.message : '';
  if (message === UNSUPPORTED_AUDIO_TYPE)
    return t("That file type isn't supported. Use MP3, WAV, OGG or WebM.");
  if (message === AUDIO_TOO_LARGE) return t('File must be under 20 MB.');
  if (code === 'RATE_LIMITED') {
    return fileName
      ? t("{name} wasn't added. You've added a lot of sounds at once: wait a few minutes and try again.", {
          name: fileName,
        })
      : t("You've added a lot of sounds at once: wait a few minutes and try again.");
  }
  // Only the service and the main process word a refusal for the streamer.
  return code && code !== 'NETWORK_ERROR' && message ? message : t('Upload failed. Please try again.');
}
