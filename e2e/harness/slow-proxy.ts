import type { IncomingMessage } from 'node:http';
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createConnection } from 'node:net';
import { pipeline } from 'node:stream';
import { buffer } from 'node:stream/consumers';
import { onTestFinished } from 'vitest';
import { startApp } from './app.ts';

const SLICES_PER_SECOND = 20;

/** Passes a body on no faster than that. */
async function* slowly(body: IncomingMessage, bytesPerSecond: number): AsyncGenerator<Buffer> {
  for await (const chunk of body as AsyncIterable<Buffer>) {
    const slice = Math.ceil(bytesPerSecond / SLICES_PER_SECOND);
    for (let at = 0; at < chunk.length; at += slice) {
      yield chunk.subarray(at, at + slice);
      await new Promise((resolve) => setTimeout(resolve, 1000 / SLICES_PER_SECOND));
    }
  }
}

/** The application behind a line of its own, which can be slow and can keep answers back. */
export async function startAppOnLine({ bytesPerSecond = Number.POSITIVE_INFINITY } = {}) {
  const held = new Map<string, (() => void)[]>();
  let connect = (_service: string) => {};
  const service = new Promise<string>((resolve) => {
    connect = resolve;
  });

  const server = createServer(async (asked, response) => {
    const { host } = new URL(await service);
    const [hostname, port] = host.split(':');
    const { method, url: path, headers } = asked;
    // A connection of its own: on a busy machine, one that is used again may just be closing.
    const passedOn = request({ hostname, port, method, path, headers: { ...headers, host }, agent: false });
    passedOn.on('response', async (answer) => {
      // Read to its end first: the service has done what was asked.
      const body = await buffer(answer);
      const waiting = held.get(`${method} ${path}`);
      if (waiting) await new Promise<void>((release) => waiting.push(release));
      response.writeHead(answer.statusCode ?? 502, answer.headers);
      response.end(body);
    });
    passedOn.on('error', () => response.destroy());
    for await (const chunk of Number.isFinite(bytesPerSecond) ? slowly(asked, bytesPerSecond) : asked) {
      passedOn.write(chunk);
    }
    passedOn.end();
  });
  // The audience's socket is passed through as it is.
  server.on('upgrade', async ({ method, url, headers }, socket) => {
    const { host, hostname, port } = new URL(await service);
    const lines = Object.entries({ ...headers, host }).map(([name, value]) => `${name}: ${value}\r\n`);
    const upstream = createConnection(Number(port), hostname);
    upstream.write(`${method} ${url} HTTP/1.1\r\n${lines.join('')}\r\n`);
    pipeline(socket, upstream, socket, () => socket.destroy());
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close().closeAllConnections());
  const { port } = server.address() as AddressInfo;

  const app = await startApp({ env: { DUNMOSS_API_URL: `http://127.0.0.1:${port}` } });
  connect(app.service.origin);
  return {
    ...app,
    /** The service answers at once, but the answer arrives when the returned function is called. */
    hold(call: string): () => void {
      held.set(call, []);
      return () => {
        const waiting = held.get(call) ?? [];
        held.delete(call);
        for (const release of waiting) release();
      };
    },
  };
}
