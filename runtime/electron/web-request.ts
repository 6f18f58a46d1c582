import { Readable } from 'node:stream';
import type { ClientRequest } from 'electron';

const WITHOUT_BODY = [204, 205, 304];

function bodyOf(message: Readable, abort: () => void): ReadableStream<Uint8Array> {
  const chunks = message[Symbol.asyncIterator]();
  return new ReadableStream({
    async pull(controller) {
      const { done, value } = await chunks.next();
      if (done) controller.close();
      else controller.enqueue(value);
    },
    // Electron holds an unread body until the application quits, also when its message was destroyed.
    cancel: abort,
  });
}

interface Answer {
  status: number;
  statusText?: string;
  headers: Record<string, string | string[]>;
  body?: ReadableStream<Uint8Array>;
}

function responseTo(url: string, { status, statusText, headers, body }: Answer): Response {
  const lines = Object.entries(headers).flatMap(([name, values]) =>
    [values].flat().map((value): [string, string] => [name, value]),
  );
  const given = WITHOUT_BODY.includes(status) ? null : body;
  const response = new Response(given, { status, statusText, headers: lines });
  return Object.defineProperty(response, 'url', { value: url });
}

/**
 * Sends through a request that was made with manual redirects. `session.fetch` fails where a redirect isn't to be
 * followed, and blocks the process with a large body, which it copies again for each chunk. Its answers also lack the
 * `url` by which a download refuses a redirect from https to http.
 */
export async function sendRequest(
  request: Pick<ClientRequest, 'on' | 'setHeader' | 'followRedirect' | 'abort' | 'end'>,
  firstUrl: string,
  init: RequestInit,
): Promise<Response> {
  const { redirect, signal } = init;
  // A form names its boundary in the headers of such a record.
  const asked = new Request(firstUrl, init);
  const body = asked.body ? Buffer.from(await asked.arrayBuffer()) : undefined;
  let url = firstUrl;
  let message: Readable | null = null;
  const answer = await new Promise<Answer>((resolve, reject) => {
    signal?.throwIfAborted();
    signal?.addEventListener('abort', () => {
      reject(signal.reason);
      // First, or the body's reader would only hear that it ended too early.
      message?.destroy(signal.reason);
      request.abort();
    });
    for (const [name, value] of asked.headers) request.setHeader(name, value);
    request.on('redirect', (status, _method, next, sent) => {
      // Electron cancels the request when nobody follows.
      if (redirect === 'manual') return resolve({ status, headers: sent });
      url = next;
      request.followRedirect();
    });
    request.on('response', (incoming) => {
      // Electron declares only its events; as a stream it waits for a slow reader.
      if (!(incoming instanceof Readable)) return reject(new Error('The answer is not a stream.'));
      message = incoming;
      // The body reports a failure to its reader; without a listener an early one would end the process.
      message.on('error', () => {});
      resolve({
        status: incoming.statusCode,
        statusText: incoming.statusMessage,
        headers: incoming.headers,
        body: bodyOf(message, () => request.abort()),
      });
    });
    request.on('error', reject);
    request.end(body);
  });
  return responseTo(url, answer);
}
