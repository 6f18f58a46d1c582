import type { CDPSession } from 'puppeteer-core';
import type { Fences } from './requests.ts';

/**
 * Closes every window that a page opens and every file that is dropped on one, before anything in it loads. What the
 * page wanted is reported by its own window. A dropped file may begin without an address; without a display every page
 * may, but nobody drops anything.
 */
export async function refuseForeignPages(root: CDPSession, fences: Fences, headless: boolean): Promise<void> {
  root.on('Target.attachedToTarget', async ({ sessionId, targetInfo, waitingForDebugger }) => {
    // Only new pages wait; the others were attached to on purpose.
    if (!waitingForDebugger) return;
    const { targetId, openerId, url } = targetInfo;
    const isDropped = url.startsWith('file:') || (url === '' && !headless);
    const isForeign = openerId !== undefined || isDropped;
    if (isForeign) fences.set(targetId, { staysIn: null, onLeave: () => {} });
    try {
      // Even a page that is to close has to go on: it may hold up the one that opened it.
      await root.connection()?.session(sessionId)?.send('Runtime.runIfWaitingForDebugger');
      if (isForeign) await root.send('Target.closeTarget', { targetId });
      else await root.send('Target.detachFromTarget', { sessionId });
    } catch {
      // It has closed by itself.
    }
  });
  root.on('Target.targetDestroyed', ({ targetId }) => void fences.delete(targetId));
  await root.send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: true,
    flatten: true,
    filter: [{ type: 'page' }, { exclude: true }],
  });
}
