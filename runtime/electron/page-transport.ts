import type { contextBridge, ipcRenderer } from 'electron';
import type { BridgeTransport } from '#bridge/bridge.ts';
import { createSubscriptions } from '../page/subscriptions.ts';

/** The names on which pages and the main process meet. */
export const CHANNELS = { request: 'kelvori:request', notice: 'kelvori:notice', push: 'kelvori:push' };
/** Precedes the address whose pages get the bridge, among the page's process arguments. */
export const HOME_ARGUMENT = '--kelvori-home=';
/** An error crosses as a value: Electron would put its own words before the message. */
export type Reply = { answer: unknown } | { error: string };

interface PageElectron {
  contextBridge: typeof contextBridge;
  ipcRenderer: typeof ipcRenderer;
}
/** Only the script that Electron runs before a page has it. Held in a variable, it isn't taken for an import. */
declare const require: (name: string) => PageElectron;
const load = typeof require === 'function' ? require : null;

function createTransport({ ipcRenderer }: PageElectron): BridgeTransport {
  const { subscribe, deliver } = createSubscriptions();
  ipcRenderer.on(CHANNELS.push, (_event, channel: string, payload: unknown) => deliver(channel, payload));
  return {
    async request(channel, args) {
      const reply: Reply = await ipcRenderer.invoke(CHANNELS.request, channel, args);
      if ('error' in reply) throw new Error(reply.error);
      return reply.answer;
    },
    notice: (channel, args) => ipcRenderer.send(CHANNELS.notice, channel, args),
    subscribe,
  };
}

/** Puts an object into the page, if this is Electron and the page has a claim to it. */
export function publishInElectron(name: string, create: (transport: BridgeTransport) => object): void {
  const args = typeof process === 'undefined' ? [] : process.argv;
  const home = args.find((entry) => entry.startsWith(HOME_ARGUMENT));
  if (!load || !home || !location.href.startsWith(home.slice(HOME_ARGUMENT.length))) return;
  const electron = load('electron');
  electron.contextBridge.exposeInMainWorld(name, create(createTransport(electron)));
}
