import { EventEmitter } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { download } from '#node/download.ts';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { sendRequest } from './web-request.ts';

/** Stands for Electron's request: it is redirected once, and fails unless it is told to follow. */
function redirectedTo(address: string, body: Readable) {
  const events = new EventEmitter();
  const headers = new Map<string, string>();
  let isFollowed = false;
  const answer = Object.assign(body, { statusCode: 200, headers: { 'content-type': 'application/zip' } });
  const request = {
    on: vi.fn().mockImplementation((event, listener) => events.on(event, listener)),
    setHeader: (name: string, value: string) => void headers.set(name, value),
    abort() {},
    end: vi.fn().mockImplementation(() => {
      events.emit('redirect', 302, 'GET', address, { location: [address] });
      if (isFollowed) events.emit('response', answer);
      else events.emit('error', new Error('Redirect was cancelled'));
    }),
    followRedirect() {
      isFollowed = true;
    },
  };
  const fetch = (url: string, init: RequestInit) => sendRequest(request, url, init);
  return { fetch, headers, written: request.end.mock.calls };
}

async function* whole() {
  yield* [Buffer.from('a '), Buffer.from('mod')];
}
async function* cut() {
  yield Buffer.from('a ');
  throw new Error('net::ERR_CONNECTION_RESET');
}

test.each([
  ['https://files.example/mod.zip', whole, 'a mod'],
  ['http://files.example/mod.zip', whole, 'REFUSED_ADDRESS'],
  ['https://files.example/cut.zip', cut, 'INTERRUPTED'],
])('a download that is redirected to %s', async (address, chunks, outcome) => {
  const file = join(await temporaryFolder(), 'mod.zip');
  const { fetch } = redirectedTo(address, Readable.from(chunks()));
  const found = await download('https://service.example/mod', file, { fetch }).then(
    () => readFile(file, 'utf8'),
    ({ code }) => code,
  );
  expect(found).toBe(outcome);
});

test('a form goes out in one piece, and a redirect that is not followed is the answer', async () => {
  const { fetch, headers, written } = redirectedTo('/sounds', Readable.from([]));
  const form = new FormData();
  form.append('file', new Blob(['x'.repeat(200_000)]), 'horn.wav');
  const answer = await fetch('https://service.example/', { method: 'POST', body: form, redirect: 'manual' });
  expect([answer.status, answer.headers.get('location')]).toEqual([302, '/sounds']);
  expect(written).toHaveLength(1);
  const sent = new Response(written[0]?.[0], { headers: [...headers] });
  expect((await sent.formData()).get('file')).toMatchObject({ name: 'horn.wav', size: 200_000 });
});
