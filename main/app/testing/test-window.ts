import { createEvents } from '#runtime/events.ts';
import type { AppWindow, WindowEvents, WindowOptions } from '#runtime/runtime.ts';

export interface TestWindow {
  options: WindowOptions;
  state: 'hidden' | 'shown' | 'closed';
  /** What its page was sent. */
  sent: { channel: string; payload: unknown }[];
  window: AppWindow;
  /** Lets something happen to the window. */
  emit: ReturnType<typeof createEvents<WindowEvents>>['emit'];
}

/** A desktop whose windows only remember what is done to them. */
export function testWindows() {
  const opened: TestWindow[] = [];

  async function openWindow(options: WindowOptions): Promise<AppWindow> {
    const { on, emit } = createEvents<WindowEvents>();
    const sent: TestWindow['sent'] = [];
    const become = (state: TestWindow['state']) => () => {
      entry.state = state;
    };
    const window: Partial<AppWindow> = {
      on,
      send: (channel, payload) => void sent.push({ channel, payload }),
      show: become('shown'),
      focus: become('shown'),
      hide: become('hidden'),
      close: become('closed'),
      setBounds() {},
    };
    const state = options.hidden ? 'hidden' : 'shown';
    const entry: TestWindow = { options, state, sent, window: window as AppWindow, emit };
    opened.push(entry);
    return entry.window;
  }
  return { opened, openWindow };
}
