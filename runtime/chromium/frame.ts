import type { CDPSession, Protocol } from 'puppeteer-core';
import type { Rectangle } from '../runtime.ts';

/** The browser window around a page. */
export async function windowFrame(session: CDPSession) {
  const { windowId } = await session.send('Browser.getWindowForTarget');
  let isVisible = true;
  const place = (bounds: Protocol.Browser.Bounds) =>
    session.send('Browser.setWindowBounds', { windowId, bounds }).catch(() => {});

  return {
    isVisible: () => isVisible,
    /** The page gets the whole size; the frame comes on top of it. */
    sizeContent: (width: number, height: number) =>
      session
        .send('Browser.setContentsSize', { windowId, width, height })
        .catch(() => place({ width, height })),
    async show() {
      if (!isVisible) await place({ windowState: 'normal' });
      isVisible = true;
    },
    /** A browser's window can't vanish: it goes to the task bar. */
    async hide() {
      isVisible = false;
      await place({ windowState: 'minimized' });
    },
    async setBounds({ x, y, width, height }: Rectangle) {
      await place({ windowState: 'normal' });
      await place({ left: x, top: y, width, height });
    },
    maximize: () => place({ windowState: 'maximized' }),
  };
}
