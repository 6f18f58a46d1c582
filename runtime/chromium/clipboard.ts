/*
 * Copies text by running the browser's copy command inside the page, over a session opened for
 * this one call. An isolated world shares the page's document but not its script variables.
 */
import type { Page } from 'puppeteer-core';

/** The page whose window is in front may copy; it doesn't notice. */
export async function writeClipboard(page: Page, text: string): Promise<void> {
  const session = await page.createCDPSession();
  try {
    const { frameTree } = await session.send('Page.getFrameTree');
    const { executionContextId } = await session.send('Page.createIsolatedWorld', {
      frameId: frameTree.frame.id,
      worldName: 'kelvori-clipboard',
    });
    // Sent to the page as source text, so it can use nothing from outside its own body; the text
    // arrives as its argument.
    const copy = (wanted: string) => {
      const fill = (event: ClipboardEvent) => {
        // Without this the browser would copy the page's selection instead of the wanted text.
        event.preventDefault();
        event.stopImmediatePropagation();
        event.clipboardData?.setData('text/plain', wanted);
      };
      addEventListener('copy', fill, { once: true, capture: true });
      const isCopied = document.execCommand('copy');
      // If no copy event came, the listener would otherwise stay and replace the user's next copy.
      removeEventListener('copy', fill, { capture: true });
      return isCopied;
    };
    const { result } = await session.send('Runtime.evaluate', {
      contextId: executionContextId,
      expression: `(${copy})(${JSON.stringify(text)})`,
      userGesture: true,
    });
    if (result.value !== true) throw new Error('The browser refused to copy');
  } finally {
    await session.detach().catch(() => {});
  }
}
