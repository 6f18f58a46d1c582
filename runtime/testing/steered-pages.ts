/*
 * Serves a page from a temporary folder and steers it through its bridge. The page asks for
 * "next", and that request stays open until `run` answers it with code; the page evaluates the
 * code, reports with "done" and asks again. `idle` links the first half of this round to a window,
 * and `running` links the second half to the caller by id.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { AppWindow, Runtime, WindowEvents, WindowOptions } from '../runtime.ts';

/** A page that carries out what it is sent. */
const STEERED = `<!doctype html><title>Steered</title><h1>Steered</h1><script type="module">
  for (;;) {
    const { id, code } = await main.request('next');
    try {
      main.notice('done', id, true, await (0, eval)(code));
    } catch (error) {
      main.notice('done', id, false, String(error));
    }
  }
</script>`;

export const HOST = 'contract';

export interface SteeredPage {
  window: AppWindow;
  /** Evaluates the code in the page. */
  run<T>(code: string): Promise<T>;
}

/**
 * Resolves with the first such event after the call; earlier ones are missed, so call it before
 * causing the event.
 */
export const next = <E extends keyof WindowEvents>(window: AppWindow, event: E): Promise<WindowEvents[E]> =>
  new Promise((resolve) => {
    const stop = window.on(event, (payload) => {
      stop();
      resolve(payload);
    });
  });

type Answer = (from: AppWindow, ...args: unknown[]) => unknown;

/** Pages of the contract's own, which it steers through their bridge. `channels` answers whatever else they ask. */
export async function steerPages(runtime: Runtime, script: string) {
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-contract-'));
  await writeFile(join(folder, 'index.html'), STEERED);
  runtime.serveContent(HOST, folder);

  const channels = new Map<string, Answer>();
  // Windows whose page is waiting for code, with the function that delivers it.
  const idle = new Map<AppWindow, (order: { id: number; code: string }) => void>();
  const arrivals = new Map<AppWindow, () => void>();
  const running = new Map<number, { resolve: (value: never) => void; reject: (error: Error) => void }>();
  let lastId = 0;
  const answer = async (from: AppWindow, channel: string, args: unknown[]) => {
    const handler = channels.get(channel);
    if (!handler) throw new Error(`No such channel: ${channel}`);
    return handler(from, ...args);
  };
  channels.set('next', (from) => {
    // The entry is made before the arrival is announced, because the woken `run` reads it.
    const order = new Promise((resolve) => idle.set(from, resolve));
    arrivals.get(from)?.();
    return order;
  });
  channels.set('done', (_from, id, ok, value) => {
    const caller = running.get(id as number);
    if (ok) caller?.resolve(value as never);
    else caller?.reject(new Error(String(value)));
  });
  runtime.answerWindows({
    request: answer,
    // A notice has no reply, so there is nobody to tell about a failure.
    notice: (...message) => void answer(...message).catch(() => {}),
  });

  return {
    folder,
    channels,
    async open(options: Partial<WindowOptions> = {}): Promise<SteeredPage> {
      // The caller's options are spread last and win over these, even when set to `undefined`.
      const window = await runtime.openWindow({
        url: runtime.contentUrl(HOST, 'index.html'),
        title: 'Contract',
        width: 600,
        height: 400,
        bridge: { script },
        ...options,
      });
      await next(window, 'loaded');
      return {
        window,
        async run(code) {
          // The page may still be loading or busy with earlier code; then this waits until it asks
          // again.
          if (!idle.has(window)) await new Promise<void>((resolve) => arrivals.set(window, resolve));
          const order = idle.get(window);
          // An order can be answered once, so the next `run` must wait for a new one.
          idle.delete(window);
          const id = ++lastId;
          return new Promise((resolve, reject) => {
            // Registered before the code is sent, so that "done" finds its caller.
            running.set(id, { resolve, reject });
            order?.({ id, code });
          });
        },
      };
    },
    remove: () => rm(folder, { recursive: true, force: true }),
  };
}

export type Pages = Awaited<ReturnType<typeof steerPages>>;
