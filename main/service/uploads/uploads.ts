import type { Runtime } from '#runtime/runtime.ts';
import {
  AUDIO_MIME_TYPES,
  PICTURE_MAX_BYTES,
  SOUND_MAX_BYTES,
  TICKET_IMAGE_MAX_BYTES,
  typeByName,
} from '#shared/app/media-files.ts';
import type { Clock } from '#shared/clock.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { AudioUpload } from '#shared/games/catalogue.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail } from '#shared/result.ts';
import { confirmed, withMembers } from '../with-members.ts';
import type { ChooseFiles, FileKind } from './pick-file.ts';
import { IMAGES, pickFile, SOUNDS } from './pick-file.ts';
import type { SentTicketImage } from './ticket-images.ts';
import { createTicketImageStore } from './ticket-images.ts';
import { createUploadClient } from './upload-client.ts';
import { uploadFile } from './upload-file.ts';

const AUDIO_PATH = '/api/audio/upload';

type SentSound = { upload: AudioUpload };
type SentPicture = { url: string; fileName?: string };

interface Dependencies {
  runtime: Pick<Runtime, 'web' | 'thumbnail'>;
  chooseFiles: ChooseFiles;
  apiBaseUrl: string;
  clock: Clock;
}

const hasContent = (bytes: unknown): bytes is Uint8Array<ArrayBuffer> =>
  bytes instanceof Uint8Array && bytes.length > 0;

function formOf(bytes: Uint8Array<ArrayBuffer>, type: string, name: string): FormData {
  const form = new FormData();
  form.append('file', new Blob([bytes], { type }), name);
  return form;
}

/** The pictures and sounds that the streamer sends to the service. */
export function createUploads({ runtime, chooseFiles, apiBaseUrl, clock }: Dependencies) {
  const client = createUploadClient({ web: runtime.web, apiBaseUrl, clock });

  const send = <T>(to: string, file: string, kind: FileKind, fields?: Record<string, string>) =>
    uploadFile<T>(client, to, file, { type: typeByName(kind.types, file) ?? kind.otherType, fields });

  const sendTicketImage = (ticketId: string, file: string) =>
    send<SentTicketImage>(`/api/tickets/${encodeURIComponent(ticketId)}/attachments`, file, IMAGES);

  async function pickPicture(to: string, fields?: Record<string, string>): Promise<ApiResult<SentPicture>> {
    const file = await pickFile(chooseFiles, IMAGES, PICTURE_MAX_BYTES);
    return file.ok ? withMembers(['url'], await send(to, file.data, IMAGES, fields)) : file;
  }

  return {
    isBusy: client.isBusy,
    ticketImages: createTicketImageStore({
      chooseFiles,
      thumbnail: (...picture) => runtime.thumbnail(...picture),
      send: sendTicketImage,
    }),

    async pickTicketImage(ticketId: string): Promise<ApiResult<SentTicketImage>> {
      const file = await pickFile(chooseFiles, IMAGES, TICKET_IMAGE_MAX_BYTES);
      return file.ok ? sendTicketImage(ticketId, file.data) : file;
    },

    pickMediaImage: (bucket: string) => pickPicture('/api/media-upload', { bucket }),
    pickJumpscareImage: () => pickPicture('/api/jumpscare-media'),
    async deleteMediaImage(url: unknown): Promise<ApiResult<{ success: true }>> {
      if (typeof url !== 'string' || !url) return fail('VALIDATION_ERROR', 'url is required.');
      return confirmed(await client.deleteUpload('/api/media-upload', url));
    },

    async pickSound(): Promise<ApiResult<SentSound>> {
      const file = await pickFile(chooseFiles, SOUNDS, SOUND_MAX_BYTES);
      return file.ok ? send(AUDIO_PATH, file.data, SOUNDS) : file;
    },
    /** A sound that was dropped on the interface. */
    async sendSound(sound: unknown): Promise<ApiResult<SentSound>> {
      const { bytes, fileName } = (sound ?? {}) as { bytes?: unknown; fileName?: unknown };
      if (!hasContent(bytes)) return fail('VALIDATION_ERROR', 'No audio data provided.');
      const name = (typeof fileName === 'string' && fileName.split(/[\\/]/).at(-1)) || '';
      const type = name.includes('.') ? typeByName(AUDIO_MIME_TYPES, name) : undefined;
      if (!type) return fail('VALIDATION_ERROR', APP_FAILURES.noSoundFile);
      return client.upload(AUDIO_PATH, formOf(bytes, type, name));
    },

    async sendCardArt<T>(to: string, bytes: unknown, name: string): Promise<ApiResult<T>> {
      if (!hasContent(bytes)) return fail('VALIDATION_ERROR', 'No image data provided.');
      return client.upload<T>(to, formOf(bytes, 'image/png', name), { withRequestId: false });
    },
  };
}

export type Uploads = ReturnType<typeof createUploads>;
