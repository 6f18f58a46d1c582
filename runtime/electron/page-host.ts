/*
 * Answers a page's requests and takes its notices, handing both to whatever `answers` returns at
 * that moment, after checking which frame sent them. A request's result or failure goes back as a
 * `Reply`; a notice gets nothing back.
 */
import type { WebContents, WebFrameMain } from 'electron';
import { errorText } from '#shared/result.ts';
import type { AppWindow, WindowAnswers } from '../runtime.ts';
import type { Reply } from './page-transport.ts';
import { CHANNELS } from './page-transport.ts';

interface Options {
  window: AppWindow;
  /** The folder whose pages are heard. */
  home: string;
  answers: () => WindowAnswers | null;
}

/** The main process's end of a page's bridge. */
export function hostBridge({ ipc }: WebContents, { window, home, answers }: Options): void {
  // An embedded frame has a parent and is not heard. A null frame gives undefined here, which is
  // not null either.
  const isHeard = (frame: WebFrameMain | null) => frame?.parent === null && frame.url.startsWith(home);

  ipc.handle(CHANNELS.request, async (event, channel: string, args: unknown[]): Promise<Reply> => {
    try {
      // An unheard frame, absent answers and an empty result all end in the same error below.
      const answering = isHeard(event.senderFrame) && answers()?.request(window, channel, args);
      if (!answering) throw new Error('Nobody answers.');
      return { answer: await answering };
    } catch (error) {
      return { error: errorText(error) };
    }
  });
  ipc.on(CHANNELS.notice, (event, channel: string, args: unknown[]) => {
    if (isHeard(event.senderFrame)) answers()?.notice(window, channel, args);
  });
}
