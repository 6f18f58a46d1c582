/*
 * Runs a real download over a faked Electron request that is redirected once. The cases differ in
 * the redirect's address and in whether the body arrives whole, and each expects either the file's
 * text or an error code.
 */
import { EventEmitter } from 'node:events';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { expect, test, vi } from 'vitest';
import { download } from '#node/download.ts';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { followRedirects } from './follow-redirects.ts';

/** Stands for Electron's request: it is redirected once, and goes on only when it is told to. */
function redirectedTo(address: string, body: Readable) {
  // Listeners must be in place before `end`: it emits the redirect at once, and `followRedirect`
  // emits the answer within that same call.
  const events = new EventEmitter();
  const answer = Object.assign(body, { statusCode: 200, headers: { 'content-type': 'application/zip' } });
  const request = {
    on: vi.fn().mockImplementation((event, listener) => events.on(event, listener)),
    setHeader() {},
    abort() {},
    end: vi.fn().mockImplementation(() => events.emit('redirect', 302, 'GET', address)),
    followRedirect: () => void events.emit('response', answer),
  };
  // Shaped like `fetch`, so that `download` can take it in place of the real one.
  return (url: string, init: RequestInit) => followRedirects(request, url, init);
}

async function* whole() {
  yield* [Buffer.from('a '), Buffer.from('mod')];
}
/**
 * Fails after a first piece, so the error reaches the reader of the body when the answer has long
 * been accepted.
 */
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
  const fetch = redirectedTo(address, Readable.from(chunks()));
  // Success and failure both become a text, so one expectation covers all cases.
  const found = await download('https://service.example/mod', file, { fetch }).then(
    () => readFile(file, 'utf8'),
    ({ code }) => code,
  );
  expect(found).toBe(outcome);
});
