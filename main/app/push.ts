import type { AppWindow, Runtime } from '#runtime/runtime.ts';
import type { Push } from '#shared/channels/table.ts';
import { IpcChannels } from '#shared/channels/table.ts';

/** Sends each push to the windows that its row in the channel table names. */
export function createPush(runtime: Pick<Runtime, 'windows'>, mainWindow: () => AppWindow | null): Push {
  return (channel, payload) => {
    const { name, reach } = IpcChannels[channel];
    const main = mainWindow();
    const toAll = reach === 'all' || (reach === 'main-or-all' && !main);
    for (const window of toAll ? runtime.windows() : main ? [main] : []) window.send(name, payload);
  };
}
