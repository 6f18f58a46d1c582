import type { CDPSession } from 'puppeteer-core';
import type { Clock } from '#shared/clock.ts';

const ASK_EVERY_MS = 5000;
const PATIENCE_MS = 15_000;

interface Reports {
  unresponsive(): void;
  responsive(): void;
}

/**
 * Asks a page again and again whether it still answers. A page that is halted in a debugger does. The answer is the
 * watch: `isHung` says how the page is, `reset` starts afresh with its next process.
 */
export function watchHealth(session: Pick<CDPSession, 'send'>, reports: Reports, clock: Clock) {
  let askedAt: number | null = null;
  let isHung = false;
  let round = 0;

  const cancel = clock.every(ASK_EVERY_MS, () => {
    if (askedAt !== null) {
      if (isHung || clock.now() - askedAt < PATIENCE_MS) return;
      isHung = true;
      reports.unresponsive();
      return;
    }
    askedAt = clock.now();
    const mine = round;
    const heard = () => {
      if (mine !== round) return;
      askedAt = null;
      if (isHung) reports.responsive();
      isHung = false;
    };
    // An error is a sign of life, too.
    session.send('Runtime.evaluate', { expression: '0' }).then(heard, heard);
  });

  return {
    isHung: () => isHung,
    reset() {
      round += 1;
      askedAt = null;
      isHung = false;
    },
    cancel,
  };
}
