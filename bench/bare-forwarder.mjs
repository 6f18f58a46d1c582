// The least that a gift needs: a process that reads a frame from one socket and sends a request on another.
import { request } from 'node:http';
import WebSocket from 'ws';

const [relayUrl = '', modOrigin] = process.argv.slice(2);

new WebSocket(relayUrl).on('message', (frame) => {
  const { sequence, payload } = JSON.parse(String(frame));
  request(`${modOrigin}/${sequence}`, { method: 'POST' }, (response) => response.resume()).end(
    JSON.stringify({ name: payload.user.displayName }),
  );
});
