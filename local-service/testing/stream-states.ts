import { on } from 'node:events';
import { WebSocket } from 'ws';
import type { StreamState } from '../streams.ts';

/** The states that a page in the broadcasting program is sent. Throws when its link is refused or ends. */
export async function* statesOf(obsUrl: string): AsyncGenerator<StreamState, never> {
  const socket = new WebSocket(`${obsUrl.replace('http', 'ws')}/events`);
  for await (const [data] of on(socket, 'message', { close: ['close'] })) yield JSON.parse(String(data));
  throw new Error('The stream has ended');
}
