/*
 * Starts a loopback server that parses each multipart upload and records its path, headers and
 * parts. The real upload code runs against it with the real clock, while the file dialog and the
 * thumbnail maker are replaced. The returned desk is shared state: it is read again for each
 * dialog and each response, so a test can change the choice or the answer between calls.
 */
import type { IncomingHttpHeaders } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';
import { onTestFinished } from 'vitest';
import { realClock } from '#shared/clock.ts';
import { createUploads } from '../uploads.ts';

interface Received {
  path: string | undefined;
  headers: IncomingHttpHeaders;
  /** In their order; a file as its name, type and size. */
  parts: [name: string, value: string | [name: string, type: string, size: number]][];
}

/** Uploads to a fake service that records them. `desk.choice`: the files that the next dialog returns. */
export async function uploadsForTest({ thumbnail = async () => null as Uint8Array | null } = {}) {
  const received: Received[] = [];
  const desk = { choice: [] as string[], answer: '{"ok":true,"data":{"url":"stored"}}' };
  const server = createServer(async (request, response) => {
    const { url: path, headers } = request;
    const type = headers['content-type'] ?? '';
    // Response does the multipart parsing; it needs the original content type because that header
    // carries the boundary.
    const form = await new Response(await buffer(request), { headers: { 'content-type': type } }).formData();
    // Files are reduced to name, type and size, so tests can compare them without their contents.
    const parts = [...form].map(([name, value]): Received['parts'][number] => [
      name,
      typeof value === 'string' ? value : [value.name, value.type, value.size],
    ]);
    received.push({ path, headers, parts });
    response.end(desk.answer);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void server.close().closeAllConnections());
  const { port } = server.address() as AddressInfo;
  const uploads = createUploads({
    runtime: { web: { fetch } as never, thumbnail },
    chooseFiles: async () => desk.choice,
    apiBaseUrl: `http://127.0.0.1:${port}`,
    clock: realClock,
  });
  return { uploads, received, desk };
}
