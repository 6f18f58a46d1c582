/*
 * Turns failures around a new ticket into sentences for the user. Errors are first reduced to a
 * code and the service's own message, and the code then picks the wording. A separate function
 * sums up the chosen pictures that were left out.
 */
import { IpcError } from '#launcher/data/ipc-error.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { TicketImagePick } from '#shared/support/tickets.ts';
import { IMAGES_PER_TICKET } from '../model/tickets.ts';

/**
 * An error of another class has no code and so ends up in the default branch of createErrorText.
 */
export const codeOf = (error: unknown): string | undefined =>
  error instanceof IpcError ? error.code : undefined;

/** The service's own words for a refusal; none when it wasn't reached. */
export const refusalOf = (error: unknown): string | undefined =>
  (error instanceof IpcError && error.code !== 'NETWORK_ERROR' && error.message) || undefined;

/**
 * Reads the waiting time from the message's wording, as in "Try again in 90 seconds.", and rounds
 * it up so that nobody is sent back too early: 90 / 60 is 1.5 and gives 2. The result is at least
 * 1, so the caller can take a falsy value to mean that no time was found.
 */
function retryMinutes(message = ''): number | undefined {
  const seconds = /(\d+)\s*second/i.exec(message)?.[1];
  return seconds ? Math.max(1, Math.ceil(Number(seconds) / 60)) : undefined;
}

export function createErrorText(error: unknown, t: Translate): string {
  switch (codeOf(error)) {
    case 'RATE_LIMITED': {
      const minutes = retryMinutes(refusalOf(error));
      return minutes
        ? t("You've opened 10 tickets in the last hour. Try again in {minutes} minutes.", { minutes })
        : t("You've opened 10 tickets in the last hour. Try again a little later.");
    }
    case 'VALIDATION_ERROR':
      return t('The title can be up to 200 characters and the message up to 5000.');
    default:
      // An unreached service has no words of its own, which leaves the advice about the
      // connection.
      return refusalOf(error) ?? t('Check your connection and try again.');
  }
}

/** Which of the chosen files were left out, and why; empty when none was. */
export function pickNote({ rejected, overLimit }: TicketImagePick, t: Translate): string {
  const because = (wanted: (typeof rejected)[number]['reason']) =>
    rejected.filter(({ reason }) => reason === wanted);
  const large = because('too-large');
  const unreadable = because('unreadable').length;
  // A single large file is named, several are counted. Reasons that don't apply yield a falsy
  // entry, which is filtered out before joining, so no double spaces arise.
  return [
    large.length > 1
      ? t('{count} images are over 5 MB.', { count: large.length })
      : large[0] && t('{name} is over 5 MB.', { name: large[0].fileName }),
    because('bad-type').length > 0 && t('Images can be PNG, JPG, GIF or WebP.'),
    unreadable > 0 && t("{count} couldn't be read.", { count: unreadable }),
    overLimit > 0 &&
      t('Up to {max} images per ticket: {count} left out.', { max: IMAGES_PER_TICKET, count: overLimit }),
  ]
    .filter(Boolean)
    .join(' ');
}
