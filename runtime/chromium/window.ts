import type { CDPSession, Page } from 'puppeteer-core';
import type { AppWindow, WindowAnswers, WindowOptions } from '../runtime.ts';
import { serveFolders } from './content.ts';

interface Connection {
  folders: ReadonlyMap<string, string>;
  bridge: string | null;
  answers: () => WindowAnswers | null;
  closed: () => void;
}

interface Message {
  id?: number;
  channel: string;
  args: unknown[];
}

/** Turns a browser page into one of the application's windows. */
export async function connectWindow(
  page: Page,
  options: WindowOptions,
  { folders, bridge, answers, closed }: Connection,
): Promise<AppWindow> {
  const session = await page.createCDPSession();
  await serveFolders(session, folders);

  // Frames have contexts of their own, and a binding appears in all of them: only the page itself is answered.
  let pageContext: number | null = null;
  const deliver = (message: unknown) => {
    if (pageContext === null || page.isClosed()) return;
    const expression = `window.kelvoriDeliver?.(${JSON.stringify(JSON.stringify(message))})`;
    session.send('Runtime.evaluate', { expression, contextId: pageContext }).catch(() => {});
  };

  const window: AppWindow = {
    isOpen: () => !page.isClosed(),
    send: (channel, payload) => deliver({ channel, payload }),
    focus: () => page.bringToFront(),
    close: () => page.close(),
  };

  if (bridge) {
    const { frameTree } = await session.send('Page.getFrameTree');
    session.on('Runtime.executionContextCreated', ({ context }) => {
      const { isDefault, frameId } = context.auxData ?? {};
      if (isDefault && frameId === frameTree.frame.id) pageContext = context.id;
    });
    session.on('Runtime.bindingCalled', async ({ executionContextId, payload }) => {
      const handlers = answers();
      if (executionContextId !== pageContext || !handlers) return;
      const { id, channel, args }: Message = JSON.parse(payload);
      if (id === undefined) handlers.notice(window, channel, args);
      else deliver({ id, payload: await handlers.request(window, channel, args) });
    });
    await session.send('Runtime.enable');
    await session.send('Runtime.addBinding', { name: 'kelvoriBinding' });
    await session.send('Page.enable');
    await session.send('Page.addScriptToEvaluateOnNewDocument', { source: bridge });
  }

  page.once('close', closed);
  await sizeContent(session, options);
  await page.goto(options.url, { waitUntil: 'domcontentloaded' });
  return window;
}

/** The page gets the whole size; the frame comes on top of it. */
async function sizeContent(session: CDPSession, { width, height }: WindowOptions): Promise<void> {
  const { windowId } = await session.send('Browser.getWindowForTarget');
  await session
    .send('Browser.setContentsSize' as 'Browser.setWindowBounds', { windowId, width, height } as never)
    .catch(() => session.send('Browser.setWindowBounds', { windowId, bounds: { width, height } }));
}
