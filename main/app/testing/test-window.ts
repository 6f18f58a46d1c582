/*
 * Stands in for the runtime's window factory. Messages sent through a fake window land in its sent
 * list, and showing, hiding or closing it changes its recorded state. A test reads the entries in
 * opening order and raises window events itself with emit, since a change of state raises none.
 */
import { createEvents } from '#runtime/events.ts';
import type { AppWindow, WindowEvents, WindowOptions } from '#runtime/runtime.ts';

export interface TestWindow {
  options: WindowOptions;
  state: 'hidden' | 'shown' | 'closed';
  /** Messages sent to its page. */
  sent: { channel: string; payload: unknown }[];
  window: AppWindow;
  emit: ReturnType<typeof createEvents<WindowEvents>>['emit'];
}

/** A fake runtime that records what is done to its windows. */
export function testWindows() {
  const opened: TestWindow[] = [];

  async function openWindow(options: WindowOptions): Promise<AppWindow> {
    const { on, emit } = createEvents<WindowEvents>();
    const sent: TestWindow['sent'] = [];
    // Uses entry before its declaration, which works because the inner function runs when a window
    // method is called, after entry is set.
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
      leave: become('closed'),
      setBounds() {},
    };
    const state = options.hidden ? 'hidden' : 'shown';
    const entry: TestWindow = { options, state, sent, window: window as AppWindow, emit };
    opened.push(entry);
    return entry.window;
  }
  return { opened, openWindow };
}
