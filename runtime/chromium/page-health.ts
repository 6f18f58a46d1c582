import type { CDPSession } from 'puppeteer-core';
import type { Clock } from '#shared/clock.ts';

const ASK_EVERY_MS = 5000;
const PATIENCE_MS = 15_000;

interface Page {
  session: Pick<CDPSession, 'send'>;
  /** Until the next document is there, nothing reaches the page. */
  isLoading(): boolean;
  unresponsive(): void;
  responsive(): void;
}

/**
 * Asks a page again and again whether it still answers. A page that is halted in a debugger does. The answer is the
 * watch: `isHung` says how the page is, `reset` starts afresh with its next process.
 */
export function watchHealth(page: Page, clock: Clock) {
  let askedAt: number | null = null;
  let isHung = false;
  let round = 0;

  const reset = () => {
    round += 1;
    askedAt = null;
    isHung = false;
  };

  const cancel = clock.every(ASK_EVERY_MS, () => {
    if (page.isLoading() && !isHung) return reset();
    if (askedAt !== null) {
      if (isHung || clock.now() - askedAt < PATIENCE_MS) return;
      isHung = true;
      page.unresponsive();
      return;
    }
    askedAt = clock.now();
    const mine = round;
    const heard = () => {
      if (mine !== round) return;
      askedAt = null;
      if (isHung) page.responsive();
      isHung = false;
    };
    // An error is a sign of life, too.
    page.session.send('Runtime.evaluate', { expression: '0' }).then(heard, heard);
  });

  return {
    isHung: () => isHung,
    reset,
    cancel,
  };
}
