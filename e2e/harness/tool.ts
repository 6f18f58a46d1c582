/*
 * Runs a small HTTP server on the local machine that records what it is sent and replies as
 * scripted. `seen` grows while the server runs, so a test can poll it.
 */
import type { IncomingHttpHeaders } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { onTestFinished } from 'vitest';

export interface Delivery {
  method: string;
  /** With the query. */
  path: string;
  headers: IncomingHttpHeaders;
  body: Record<string, unknown>;
}

/** One of the streamer's own tools. It gives `answers` in turn, and 200 after them. */
export async function tool(answers: (number | 'silence')[] = []) {
  const seen: Delivery[] = [];
  const server = createServer(async (request, response) => {
    const parts: Buffer[] = [];
    for await (const part of request) parts.push(part);
    const { method = '', url: path = '', headers } = request;
    seen.push({ method, path, headers, body: JSON.parse(Buffer.concat(parts).toString() || '{}') });
    // With [503, 200] a third request gets 200 too, as the list is empty by then.
    const answer = answers.shift() ?? 200;
    if (answer !== 'silence') response.writeHead(answer).end('thanks');
  });
  // Port 0 lets the system pick a free one.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  function close(): void {
    server.close();
    // A request met with 'silence' is still open, and `server.close` doesn't cut it off.
    server.closeAllConnections();
  }
  onTestFinished(close);
  return { seen, close, url: `http://127.0.0.1:${(server.address() as AddressInfo).port}` };
}
