import { publish } from '../page/publish.ts';

/** The bridge of the pages in the runtime's contract: they reach every channel. */
publish('main', ({ request, notice, subscribe }) => ({
  request: (channel: string, ...args: never[]) => request(channel, args),
  notice: (channel: string, ...args: never[]) => notice(channel, args),
  subscribe,
}));
