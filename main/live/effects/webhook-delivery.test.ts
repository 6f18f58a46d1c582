/*
 * Checks sendWebhook against a fake fetch that redirects by a table: each test compares the
 * requests that went out, hop by hop, or their number, and the answer that came back.
 */
import { expect, test } from 'vitest';
import { sendWebhook } from './webhook-delivery.ts';

const HOME = 'http://lamp.local/on';

/** A tool whose addresses redirect, and everything else answers 200. */
async function sentTo(redirects: Record<string, [status: number, location: string]>) {
  const seen: string[] = [];
  const answer = await sendWebhook(
    async (url, { method, body, headers, redirect }) => {
      // An address outside the table answers 200 without a location, which ends the chain.
      const [status, location] = redirects[url] ?? [200, ''];
      const password = new Headers(headers).get('authorization') ?? 'no password';
      seen.push(`${method} ${url} ${body} ${password} ${redirect}`);
      return new Response(null, { status, headers: location ? { location } : {} });
    },
    HOME,
    { method: 'POST', body: 'rose', headers: { Authorization: 'key' } },
  );
  return { seen, answer };
}

test.each([301, 302, 307, 308])('a delivery that is redirected with %s arrives whole', async (status) => {
  const { seen, answer } = await sentTo({
    [HOME]: [status, '/moved'],
    'http://lamp.local/moved': [status, 'https://lamp.example/'],
  });
  // The key stays while the origin is the same, and is gone from the first request to another
  // origin, here lamp.example.
  expect(seen).toEqual([
    `POST ${HOME} rose key manual`,
    'POST http://lamp.local/moved rose key manual',
    'POST https://lamp.example/ rose no password manual',
  ]);
  expect(answer).toMatchObject({ status: 200, ok: true });
});

test.each([
  ['names a page about it has received it', 303, '/thanks', 1, true],
  ['redirects for ever has not', 302, HOME, 6, false],
])('a tool that %s', async (_, status, location, requests, ok) => {
  // For the 302 back to HOME, the first request and five followed redirects make 6; the last 302
  // is then returned as it is.
  const { seen, answer } = await sentTo({ [HOME]: [status, location] });
  expect(seen).toHaveLength(requests);
  expect(answer).toMatchObject({ status, ok });
});
