/*
 * Lets the streamer pick pictures, checks them and gives out a random token for each one taken,
 * behind which the path stays in memory. An upload looks the path up by token, checks the file
 * again and passes it to the given send function. Tokens end when the picture has been sent, is
 * discarded, or is pushed out by newer ones. The memory belongs to one store and is gone with it.
 */
import { randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import type { Desktop } from '#runtime/runtime.ts';
import {
  TICKET_IMAGE_MAX_BYTES,
  TICKET_IMAGE_MAX_COUNT,
  TICKET_IMAGE_TYPES,
  typeByName,
} from '#shared/app/media-files.ts';
import { APP_FAILURES } from '#shared/failures/app.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { SupportTicketAttachment, TicketImagePick } from '#shared/support/tickets.ts';
import type { ChooseFiles } from './pick-file.ts';
import { dialogFor, fileSize, fileTooLarge, fileUnreadable, IMAGES, nothingPicked } from './pick-file.ts';

const THUMB_WIDTH = 360;
const THUMB_QUALITY = 82;
/**
 * 1,572,864 bytes. Base64 adds a third, so the longest preview made from an original is about 2
 * MiB of text.
 */
const RAW_PREVIEW_MAX_BYTES = 1.5 * 1024 * 1024;
const MAX_REMEMBERED = 25;

export type SentTicketImage = { attachment: SupportTicketAttachment };

interface Dependencies {
  chooseFiles: ChooseFiles;
  thumbnail: Desktop['thumbnail'];
  send(ticketId: string, file: string): Promise<ApiResult<SentTicketImage>>;
}

const dataAddress = (type: string, bytes: Uint8Array) =>
  `data:${type};base64,${Buffer.from(bytes).toString('base64')}`;

/**
 * The pictures that the streamer has chosen for a ticket that doesn't exist yet. The interface holds a token for each
 * and never learns a path.
 */
export function createTicketImageStore({ chooseFiles, thumbnail, send }: Dependencies) {
  const remembered = new Map<string, string>();

  function remember(file: string): string {
    // A Map lists its keys in the order of insertion, so the first is the oldest. With 25
    // remembered, one is deleted and the loop stops at 24, which leaves space for the new one.
    for (const oldest of remembered.keys()) {
      if (remembered.size < MAX_REMEMBERED) break;
      remembered.delete(oldest);
    }
    const token = randomUUID();
    remembered.set(token, file);
    return token;
  }

  /** A missing preview is no error: the picture can still be sent. */
  async function preview(file: string, type: string): Promise<string | null> {
    try {
      const picture = await readFile(file);
      const small = await thumbnail(picture, THUMB_WIDTH, THUMB_QUALITY);
      // Without a small version the original serves as preview, under its own type, unless it is
      // too big for that.
      if (small) return dataAddress('image/jpeg', small);
      return picture.length <= RAW_PREVIEW_MAX_BYTES ? dataAddress(type, picture) : null;
    } catch {
      return null;
    }
  }

  return {
    /** `room`: how many more the ticket can take. */
    async pick(room: number): Promise<ApiResult<TicketImagePick>> {
      const allowed = Math.min(TICKET_IMAGE_MAX_COUNT, Math.floor(room));
      // Written as a negation so that NaN is refused as well: it passes through floor and min, and
      // a plain "allowed <= 0" would let it by.
      if (!(allowed > 0)) return fail('LIMIT_REACHED', APP_FAILURES.noMoreImages);
      const files = await chooseFiles({ ...dialogFor(IMAGES), several: true });
      if (!files.length) return nothingPicked();

      const pick: TicketImagePick = { images: [], rejected: [], overLimit: 0 };
      for (const file of files) {
        const fileName = basename(file);
        const contentType = typeByName(TICKET_IMAGE_TYPES, fileName);
        const size = await fileSize(file);
        // The order decides which reason is given: a missing file with a wrong extension is a bad
        // type. Files are tested before the limit applies, so the surplus counts only pictures
        // that would have been taken.
        if (!contentType) pick.rejected.push({ fileName, reason: 'bad-type' });
        else if (size === null) pick.rejected.push({ fileName, reason: 'unreadable' });
        else if (size > TICKET_IMAGE_MAX_BYTES) pick.rejected.push({ fileName, reason: 'too-large' });
        else if (pick.images.length >= allowed) pick.overLimit += 1;
        else {
          // Awaited one by one, so the pictures keep the dialog's order and just one original is
          // read at a time.
          const image = await preview(file, contentType);
          pick.images.push({
            token: remember(file),
            fileName,
            fileSize: size,
            contentType,
            thumbnail: image,
          });
        }
      }
      return ok(pick);
    },

    /** A picture that couldn't be sent can be sent again. */
    async upload(ticketId: string, token: string): Promise<ApiResult<SentTicketImage>> {
      const file = remembered.get(token);
      if (file === undefined) return fail('NOT_FOUND', APP_FAILURES.imageGone);
      // The file may have been changed or deleted since it was picked, so the earlier size isn't
      // relied on.
      const size = await fileSize(file);
      if (size === null) return fileUnreadable();
      if (size > TICKET_IMAGE_MAX_BYTES) return fileTooLarge(TICKET_IMAGE_MAX_BYTES);
      const sent = await send(ticketId, file);
      // Forgotten only after success; a failed send leaves the token valid for another try.
      if (sent.ok) remembered.delete(token);
      return sent;
    },

    discard(tokens: readonly unknown[]): void {
      // Unknown tokens are ignored, and values of other types are turned into text first, so a
      // list with odd entries does no harm.
      for (const token of tokens) remembered.delete(String(token));
    },
  };
}
