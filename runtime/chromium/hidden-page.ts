import type { CDPSession } from 'puppeteer-core';
import type { Browser } from './browser.ts';

/** An empty page that nobody sees, for as long as the work takes. */
export async function withHiddenPage<T>(
  { root, openPage }: Browser,
  work: (session: CDPSession) => Promise<T>,
): Promise<T> {
  const hidden = await root
    .send('Target.createTarget', { url: 'about:blank', hidden: true })
    .catch(() => null);
  if (!hidden) {
    // Without a window, or in an older browser, there is no hiding.
    const page = await openPage();
    return work(await page.createCDPSession()).finally(() => page.close());
  }
  const { targetId } = hidden;
  try {
    const { sessionId } = await root.send('Target.attachToTarget', { targetId, flatten: true });
    const session = root.connection()?.session(sessionId);
    if (!session) throw new Error('The browser has closed.');
    return await work(session);
  } finally {
    await root.send('Target.closeTarget', { targetId }).catch(() => {});
  }
}

/** Runs a function in such a page. What goes in and comes out is JSON. */
export const inHiddenPage = <A extends unknown[], T>(
  browser: Browser,
  run: (...args: A) => T | Promise<T>,
  ...args: A
): Promise<T> =>
  withHiddenPage(browser, async (session) => {
    const { result, exceptionDetails } = await session.send('Runtime.evaluate', {
      expression: `(${run})(...${JSON.stringify(args)})`,
      awaitPromise: true,
      returnByValue: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  });
