import { createHash } from 'node:crypto';
import fs from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { trustLoopback } from '#shared/secure-address.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import type { DownloadOptions } from './download.ts';
import { download } from './download.ts';
import { filesBelow, temporaryFolder } from './testing/temporary-folder.ts';

type Answer = (request: IncomingMessage, response: ServerResponse) => void;

async function serve(answer: Answer): Promise<string> {
  // The server speaks plain HTTP, which the address check would refuse; the exception is withdrawn
  // when the test finishes.
  trustLoopback(true);
  const server = createServer(answer);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => {
    trustLoopback(false);
    // Some answers never end, and close() alone would leave their connections open.
    server.closeAllConnections();
    server.close();
  });
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
}

async function fetchTo(address: string, options?: DownloadOptions) {
  // An error becomes the outcome instead of being thrown, so that the folder can be examined after
  // a failure, too.
  const folder = await temporaryFolder();
  const outcome = await download(address, join(folder, 'file'), options).catch((error) => error);
  return { outcome, files: await filesBelow(folder) };
}

const sha256 = createHash('sha256').update('whole').digest('hex');
const whole: Answer = (_, response) => response.end('whole');
/** `/5` leads to the file over five redirects. */
const redirects: Answer = ({ url = '' }, response) => {
  // "/5" redirects to "/4" and so on to "/0", where 0 ends the chain: five redirects, just the
  // number allowed. "/6" needs a sixth and fails.
  const left = Number(url.slice(1));
  if (left) response.writeHead(302, { location: `/${left - 1}` }).end();
  else response.end('whole');
};

test('a file arrives whole, over redirects, and is checked', async () => {
  const address = await serve(redirects);
  // The digest is given in capitals to show that letter case doesn't matter; the outcome has it in
  // lower case.
  const { outcome, files } = await fetchTo(`${address}/5`, { size: 5, sha256: sha256.toUpperCase() });
  expect(outcome).toEqual({ size: 5, sha256 });
  expect(files).toEqual({ file: 'whole' });
});

test.each<[string, Answer, string, DownloadOptions, string]>([
  ['one redirect too many', redirects, '/6', {}, 'TOO_MANY_REDIRECTS'],
  [
    'a redirect to another scheme',
    (_, response) => response.writeHead(301, { location: 'ftp://127.0.0.1/a' }).end(),
    '/',
    {},
    'REFUSED_ADDRESS',
  ],
  [
    'a redirect that the network stack followed',
    whole,
    '/',
    { fetch: async () => Object.defineProperty(new Response('x'), 'url', { value: 'http://example.com/' }) },
    'REFUSED_ADDRESS',
  ],
  ['a refusal', (_, response) => response.writeHead(404).end('gone'), '/', {}, 'BAD_STATUS'],
  [
    'a cut line',
    (_, response) => {
      response.writeHead(200, { 'content-length': 100 });
      // Cuts the connection after 4 of the 100 promised bytes, and only once they have been
      // written.
      response.write('half', () => response.destroy());
    },
    '/',
    {},
    'INTERRUPTED',
  ],
  ['another size', whole, '/', { size: 6 }, 'WRONG_SIZE'],
  ['another file', whole, '/', { sha256: '0'.repeat(64) }, 'WRONG_DIGEST'],
])('%s leaves nothing behind', async (_, answer, path, options, code) => {
  const { outcome, files } = await fetchTo((await serve(answer)) + path, options);
  expect(outcome).toMatchObject({ code });
  expect(files).toEqual({});
});

test('a download that breaks before a slow disk has made its file leaves nothing behind either', async () => {
  const { open } = fs;
  const made = new Promise<void>((resolve) => {
    // Delays the first fs.open by 20 ms, so that the answer's body has already failed when the
    // file comes into being.
    vi.spyOn(fs, 'open').mockImplementationOnce((...asked: unknown[]) => {
      const done = asked.pop() as (...answer: unknown[]) => void;
      const finish = (...answer: unknown[]) => {
        done(...answer);
        resolve();
      };
      setTimeout(() => Reflect.apply(open, fs, [...asked, finish]), 20);
    });
  });
  onTestFinished(() => void vi.restoreAllMocks());
  const folder = await temporaryFolder();
  const broken = new ReadableStream({ start: (controller) => controller.error(new Error('reset')) });
  const options = { fetch: async () => new Response(broken) };
  await expect(download('https://files.example/a', join(folder, 'file'), options)).rejects.toThrow();
  // The folder is examined only after the late open has finished; earlier it would be empty in any
  // case.
  await made;
  expect(await filesBelow(folder)).toEqual({});
});

test('silence ends a download, slowness does not', async () => {
  const clock = virtualClock();
  const line = new TransformStream<Uint8Array, Uint8Array>();
  const writer = line.writable.getWriter();
  let arrived = () => {};
  const result = fetchTo('https://example.com/', {
    clock,
    fetch: async () => new Response(line.readable),
    onProgress: () => arrived(),
  });
  for (const word of ['slow', 'ly']) {
    // The wait is set up before the write and ends with onProgress, so the idle limit has started
    // anew before the clock moves.
    const progress = new Promise<void>((resolve) => {
      arrived = resolve;
    });
    writer.write(new TextEncoder().encode(word)).catch(() => {});
    await progress;
    await clock.advance(50_000);
  }
  // Two silences of 50,000 ms make 100,000 in all, yet neither reaches the limit of 60,000. These
  // last 10,000 bring the second one to 60,000, and the download stalls.
  await clock.advance(10_000);
  expect(await result).toMatchObject({ outcome: { code: 'STALLED' }, files: {} });
});

test('who stops a download is told why', async () => {
  const stop = new AbortController();
  // The answer is never ended, so only the abort can finish this download.
  const address = await serve((_, response) => void response.write('half'));
  const reason = new Error('Enough');
  const { outcome, files } = await fetchTo(address, {
    signal: stop.signal,
    onProgress: () => stop.abort(reason),
  });
  // toBe asks for the very same error object: the caller's reason isn't wrapped in a
  // DownloadError.
  expect(outcome).toBe(reason);
  expect(files).toEqual({});
});
