import type { CDPSession, Protocol } from 'puppeteer-core';
import { keyedQueue } from '#shared/async.ts';
import type { Rectangle } from '../runtime.ts';

/** The browser window around a page. */
export async function windowFrame(session: CDPSession) {
  const { windowId } = await session.send('Browser.getWindowForTarget');
  // One wish after the other: a browser takes a size only from a window in its normal state.
  const inTurn = keyedQueue();
  const place = (...steps: Protocol.Browser.Bounds[]) =>
    inTurn('', async () => {
      for (const bounds of steps) {
        await session.send('Browser.setWindowBounds', { windowId, bounds }).catch(() => {});
      }
    });

  let isVisible = true;
  /** What was asked of a hidden window. */
  let postponed: Protocol.Browser.Bounds[] = [];
  const arrange = (...steps: Protocol.Browser.Bounds[]) => {
    if (isVisible) void place(...steps);
    else postponed.push(...steps);
  };

  async function show(): Promise<void> {
    if (isVisible) return;
    isVisible = true;
    const steps = postponed;
    postponed = [];
    await place({ windowState: 'normal' }, ...steps);
  }

  return {
    isVisible: () => isVisible,
    /** The page gets the whole size; the frame comes on top of it. */
    sizeContent: (width: number, height: number) =>
      session
        .send('Browser.setContentsSize', { windowId, width, height })
        .catch(() => place({ width, height })),
    show,
    /** Its user may have put the window away. */
    async restore(): Promise<void> {
      await show();
      const { bounds } = await session.send('Browser.getWindowBounds', { windowId });
      if (bounds.windowState === 'minimized') await place({ windowState: 'normal' });
    },
    /** A browser's window can't vanish: it goes to the task bar. */
    async hide(): Promise<void> {
      isVisible = false;
      await place({ windowState: 'minimized' });
    },
    setBounds: ({ x, y, width, height }: Rectangle) =>
      arrange({ windowState: 'normal' }, { left: x, top: y, width, height }),
    maximize: () => arrange({ windowState: 'maximized' }),
    fillScreen: () => arrange({ windowState: 'fullscreen' }),
    async center(screen: { width: number; height: number }): Promise<void> {
      const { bounds } = await session.send('Browser.getWindowBounds', { windowId });
      const { width = 0, height = 0 } = bounds;
      const [left, top] = [screen.width - width, screen.height - height].map((room) => Math.round(room / 2));
      await place({ left, top });
    },
  };
}
