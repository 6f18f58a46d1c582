import type { CDPSession } from 'puppeteer-core';

/** An empty page that nobody sees, for as long as the work takes. */
export async function withHiddenPage<T>(
  root: CDPSession,
  work: (session: CDPSession) => Promise<T>,
): Promise<T> {
  const { targetId } = await root.send('Target.createTarget', { url: 'about:blank', hidden: true });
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
  root: CDPSession,
  run: (...args: A) => T | Promise<T>,
  ...args: A
): Promise<T> =>
  withHiddenPage(root, async (session) => {
    const { result, exceptionDetails } = await session.send('Runtime.evaluate', {
      expression: `(${run})(...${JSON.stringify(args)})`,
      awaitPromise: true,
      returnByValue: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  });
