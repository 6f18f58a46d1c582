import type { CDPSession } from 'puppeteer-core';

/**
 * Closes every window that a page opens and every file that is dropped on one, before anything in it runs. What the
 * page wanted is reported by its own window.
 */
export async function refuseForeignPages(root: CDPSession): Promise<void> {
  root.on('Target.attachedToTarget', async ({ sessionId, targetInfo, waitingForDebugger }) => {
    // Only new pages wait; the others were attached to on purpose.
    if (!waitingForDebugger) return;
    const { targetId, openerId, url } = targetInfo;
    const isForeign = openerId !== undefined || url.startsWith('file:');
    const page = root.connection()?.session(sessionId);
    try {
      if (isForeign) await root.send('Target.closeTarget', { targetId });
      else {
        await page?.send('Runtime.runIfWaitingForDebugger');
        await root.send('Target.detachFromTarget', { sessionId });
      }
    } catch {
      // It has closed by itself.
    }
  });
  await root.send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: true,
    flatten: true,
    filter: [{ type: 'page' }, { exclude: true }],
  });
}
