/*
 * Runs the client against a real HTTP server on a loopback port and checks what callers get for
 * good, refused, broken and missing answers. Each test gets its own server with one fixed answer,
 * and the ids that arrive there are collected to compare with those in the failures. The client's
 * clock is virtual, so a time limit passes when a test advances it and not by waiting.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import type { WebSession } from '#runtime/runtime.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createServiceClient } from './service-client.ts';

const web: Pick<WebSession, 'fetch' | 'hasCookie' | 'removeCookie'> = {
  fetch,
  hasCookie: () => Promise.reject(new Error('The cookie store is locked')),
  removeCookie: () => Promise.reject(new Error('The cookie store is locked')),
};

async function clientFor(answer: { status?: number; type?: string; body?: string } | 'never') {
  const ids: (string | undefined)[] = [];
  const server = createServer((request, response) => {
    ids.push(request.headers['x-request-id']?.toString());
    // Leaving the request open without a response means that the client's own limit has to end it.
    if (answer === 'never') return;
    response.writeHead(answer.status ?? 200, {
      'content-type': answer.type ?? 'application/json; charset=utf-8',
    });
    response.end(answer.body);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  // An open request would keep the server from closing, so its connections are cut as well.
  onTestFinished(() => void server.close().closeAllConnections());
  const { port } = server.address() as AddressInfo;
  const clock = virtualClock();
  const client = createServiceClient({
    web,
    apiBaseUrl: `http://127.0.0.1:${port}`,
    version: '1.0.0',
    clock,
  });
  return { client, clock, ids };
}

// The last row passes the content type check and then breaks in the JSON parser, which is why it
// ends as NETWORK_ERROR and not as SERVER_ERROR.
test.each([
  ['data', { body: '{"ok":true,"data":null}' }, { ok: true, data: null }],
  ['no data', { body: '{"ok":true}' }, { code: 'UNKNOWN', message: 'Unknown error', status: 200 }],
  [
    'a refusal',
    { status: 404, body: '{"ok":false,"error":{"code":"NOT_FOUND","message":""}}' },
    { code: 'NOT_FOUND', message: 'Unknown error', status: 404 },
  ],
  [
    'the error page of a gateway',
    { status: 502, type: 'text/html', body: '<h1>502</h1>' },
    { code: 'SERVER_ERROR', message: 'Server error: 502 Bad Gateway', status: 502 },
  ],
  ['half an answer', { body: '{"ok":tr' }, { ok: false, code: 'NETWORK_ERROR' }],
])('%s', async (_, answer, expected) => {
  const { client, ids } = await clientFor(answer);
  const result = await client.get('/api/x');
  expect(result).toMatchObject(expected);
  if (!result.ok) expect(result.requestId).toBe(ids[0]);
});

test('a service that never answers fails after the limit', async () => {
  const { client, clock, ids } = await clientFor('never');
  const result = client.get('/api/x', { timeoutMs: 15_000 });
  // The request must have reached the server first, so that the limit cuts off a call that is
  // really under way.
  await expect.poll(() => ids.length).toBe(1);
  await clock.advance(15_000);
  expect(await result).toMatchObject({ ok: false, code: 'NETWORK_ERROR' });
});

test('an unreadable cookie store counts as a cookie, and never fails a sign-out', async () => {
  const { client } = await clientFor('never');
  expect(await client.hasSessionCookie()).toBe(true);
  await client.clearSessionCookie();
});
