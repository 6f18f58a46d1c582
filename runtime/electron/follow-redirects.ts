import { Readable } from 'node:stream';
import type { ClientRequest, IncomingMessage } from 'electron';

const WITHOUT_BODY = [204, 205, 304];

function bodyOf(message: IncomingMessage): ReadableStream<Uint8Array> | null {
  if (WITHOUT_BODY.includes(message.statusCode)) return null;
  // Electron declares only its events; as a stream it waits for a slow reader.
  if (!(message instanceof Readable)) throw new Error('The answer is not a stream.');
  const chunks = message[Symbol.asyncIterator]();
  return new ReadableStream({
    async pull(controller) {
      const { done, value } = await chunks.next();
      if (done) controller.close();
      else controller.enqueue(value);
    },
    cancel: () => void message.destroy(),
  });
}

function responseOf(message: IncomingMessage, url: string): Response {
  const headers = Object.entries(message.headers).flatMap(([name, values]) =>
    [values].flat().map((value): [string, string] => [name, value]),
  );
  const response = new Response(bodyOf(message), { status: message.statusCode, headers });
  return Object.defineProperty(response, 'url', { value: url });
}

/**
 * Sends a request that was made with manual redirects, and follows them. Unlike an answer of `session.fetch`, this one
 * has its `url`, by which a download refuses a redirect from https to http.
 */
export function followRedirects(
  request: Pick<ClientRequest, 'on' | 'setHeader' | 'followRedirect' | 'abort' | 'end'>,
  firstUrl: string,
  { headers, signal }: RequestInit,
): Promise<Response> {
  let url = firstUrl;
  return new Promise<IncomingMessage>((resolve, reject) => {
    signal?.throwIfAborted();
    signal?.addEventListener('abort', () => {
      reject(signal.reason);
      request.abort();
    });
    for (const [name, value] of new Headers(headers)) request.setHeader(name, value);
    request.on('redirect', (_status, _method, next) => {
      url = next;
      request.followRedirect();
    });
    request.on('response', (message) => {
      // The body reports a failure to its reader; without a listener an early one would end the process.
      message.on('error', () => {});
      resolve(message);
    });
    request.on('error', reject);
    request.end();
  }).then((message) => responseOf(message, url));
}
