import { EventEmitter } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { download } from '#node/download.ts';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { sendRequest } from './web-request.ts';

/**
 * Stands for Electron's request: it is redirected once, and fails unless it is told to follow. It holds its memory until
 * the body was read to its end or failed, or until it is aborted; destroying the message alone frees nothing.
 */
function redirectedTo(address: string, body: AsyncIterator<Buffer>) {
  const events = new EventEmitter();
  const headers = new Map<string, string>();
  let isFollowed = false;
  let isHeld = true;
  const message = new Readable({
    async read() {
      try {
        const { done, value } = await body.next();
        if (done) isHeld = false;
        this.push(done ? null : value);
      } catch (error) {
        isHeld = false;
        this.destroy(error as Error);
      }
    },
  });
  const answer = Object.assign(message, { statusCode: 200, headers: { 'content-type': 'application/zip' } });
  const request = {
    on: vi.fn().mockImplementation((event, listener) => events.on(event, listener)),
    setHeader: (name: string, value: string) => void headers.set(name, value),
    abort() {
      isHeld = false;
      message.destroy();
    },
    end: vi.fn().mockImplementation(() => {
      // These events fire within `end`, so `sendRequest` must have added its listeners before.
      // With a manual redirect the promise is already resolved with the 302 when the error
      // follows, and the late rejection changes nothing.
      events.emit('redirect', 302, 'GET', address, { location: [address] });
      if (isFollowed) events.emit('response', answer);
      else events.emit('error', new Error('Redirect was cancelled'));
    }),
    followRedirect() {
      isFollowed = true;
    },
  };
  const fetch = (url: string, init: RequestInit) => sendRequest(request, url, init);
  return { fetch, headers, written: request.end.mock.calls, isHeld: () => isHeld };
}

async function* whole() {
  yield* [Buffer.from('a '), Buffer.from('mod')];
}
async function* cut() {
  yield Buffer.from('a ');
  throw new Error('net::ERR_CONNECTION_RESET');
}
async function* stalled() {
  yield Buffer.from('a ');
  await new Promise(() => {});
}

// The second row is followed like the first, but the response then carries the http address as its
// `url`, by which `download` refuses it. In the third, two bytes arrive before the connection
// breaks.
test.each([
  ['https://files.example/mod.zip', whole, 'a mod'],
  ['http://files.example/mod.zip', whole, 'REFUSED_ADDRESS'],
  ['https://files.example/cut.zip', cut, 'INTERRUPTED'],
])('a download that is redirected to %s', async (address, chunks, outcome) => {
  const file = join(await temporaryFolder(), 'mod.zip');
  const { fetch } = redirectedTo(address, chunks());
  const found = await download('https://service.example/mod', file, { fetch }).then(
    () => readFile(file, 'utf8'),
    ({ code }) => code,
  );
  expect(found).toBe(outcome);
});

test('a form goes out in one piece, and a redirect that is not followed is the answer', async () => {
  const { fetch, headers, written } = redirectedTo('/sounds', whole());
  const form = new FormData();
  form.append('file', new Blob(['x'.repeat(200_000)]), 'horn.wav');
  const answer = await fetch('https://service.example/', { method: 'POST', body: form, redirect: 'manual' });
  expect([answer.status, answer.headers.get('location')]).toEqual([302, '/sounds']);
  // One call of `end` carries the whole body. Parsing it again below works only if the boundary in
  // the copied headers matches the one in the bytes.
  expect(written).toHaveLength(1);
  const sent = new Response(written[0]?.[0], { headers: [...headers] });
  expect((await sent.formData()).get('file')).toMatchObject({ name: 'horn.wav', size: 200_000 });
});

// The redirect is followed here, since the empty options don't ask for a manual one. Cancelling
// the body must reach `abort`, because destroying the message alone would leave `isHeld` true.
test('an answer that nobody reads frees its request', async () => {
  const { fetch, isHeld } = redirectedTo('https://tool.example/done', whole());
  const answer = await fetch('https://tool.example/', {});
  expect(isHeld()).toBe(true);
  await answer.body?.cancel();
  expect(isHeld()).toBe(false);
});

// The answer is there, but its second chunk never comes. The reader sees the limit's reason only
// because the message is destroyed with it before `abort`, which here destroys without a reason;
// the first destruction counts.
test('a time limit in the middle of a body names its own reason', async () => {
  const { fetch, isHeld } = redirectedTo('https://tool.example/slow', stalled());
  const limit = new AbortController();
  const answer = await fetch('https://tool.example/', { signal: limit.signal });
  const reading = answer.text();
  limit.abort(new Error('No answer within 10 seconds'));
  await expect(reading).rejects.toThrow('No answer within 10 seconds');
  expect(isHeld()).toBe(false);
});
