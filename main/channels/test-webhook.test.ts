/*
 * Tests the webhook check without a network: a stub records each request and answers as the test
 * decides. The cases cover a server that answers with an error, the two ways of carrying the data,
 * and addresses that can't be used.
 */
import { expect, test } from 'vitest';
import { fail, ok } from '#shared/result.ts';
import { createWebhookTest } from './test-webhook.ts';

/**
 * `answer` is a function so that each request gets a new response.
 */
function webhookTest(answer: () => Promise<Response>) {
  const sent: [string, RequestInit | undefined][] = [];
  const test = createWebhookTest({
    fetch(url, init) {
      sent.push([url, init]);
      return answer();
    },
    now: () => 7,
    avatarUrl: 'http://pics.example/a',
  });
  return { sent, test };
}

test('an address is reached, whatever it answers', async () => {
  const { sent, test } = webhookTest(async () => new Response('no', { status: 500, statusText: 'Broken' }));
  const request = {
    url: 'http://lamp.local/{username}?sender=me',
    method: 'GET',
    trigger: 'follower',
  } as const;
  expect(await test(request)).toEqual(ok({ status: 500, statusText: 'Broken', ok: false }));
  // `{username}` is filled in, and the address's own `sender=me` gives way to the sample viewer's
  // name.
  expect(sent[0]?.[0]).toBe(
    'http://lamp.local/test_user?sender=test_user&trigger=follower&test=true&timestamp=7',
  );
  await test({ ...request, method: 'POST', trigger: 'gift' });
  expect(JSON.parse(String(sent[1]?.[1]?.body))).toMatchObject({ giftId: 'test_gift', giftCount: 1 });
});

// The first two are refused before `fetch` is called; only the third gets its text from the
// rejected request.
test.each([
  ['no address', fail('VALIDATION_ERROR', 'Invalid URL.')],
  ['ftp://lamp.local', fail('VALIDATION_ERROR', 'URL must be http or https.')],
  ['http://lamp.local', fail('NETWORK_ERROR', 'refused')],
])('%s is not reached', async (url, answer) => {
  const { test } = webhookTest(() => Promise.reject(new Error('refused')));
  expect(await test({ url, method: 'POST', trigger: 'gift' })).toEqual(answer);
});
