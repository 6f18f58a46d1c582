import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled } from '#shared/testing/virtual-clock.ts';
import { createLegalDocuments } from './legal-documents.ts';
import { accountService } from './testing/account-service.ts';

const PATH = '/api/legal';
const terms = { id: 'terms', version: '2', accepted: false };
const privacy = { id: 'privacy', version: '1', accepted: true };
const status = (documents: unknown, pending: unknown) => ok({ documents, pending });
const failed = { state: 'failed' };

// In the first row, `'true'` is a string and so counts as not accepted, version 3 of the terms
// loses to version 2 before it, and the unknown `refunds` is dropped from the pending ids.
test.each<[string, ApiResult, object]>([
  [
    'the first of two versions, and known ids in their order',
    status(
      [{ ...terms, accepted: 'true' }, { ...terms, version: '3' }, privacy],
      ['refunds', 'privacy', 'terms', 'terms'],
    ),
    { state: 'checked', status: { documents: [terms, privacy], pending: ['terms', 'privacy'] } },
  ],
  ['a pending document that is missing', status([terms], ['privacy']), failed],
  ['no lists', ok({}), failed],
  [
    'nothing to accept',
    { ...fail('NOT_FOUND', ''), status: 404 },
    { state: 'checked', status: { documents: [], pending: [] } },
  ],
  ['a failure', fail('SERVER_ERROR', ''), failed],
])('the check of a sign-in: %s', async (_, answer, expected) => {
  const legal = createLegalDocuments(accountService({ [PATH]: [answer] }).service);
  // Not awaited, so `getLegalCheck` has to wait for the request by itself.
  void legal.checkLegalOnSignIn('u1');
  expect(await legal.getLegalCheck()).toEqual(expected);
});

test('a version that is published while somebody is signed in waits for the next sign-in', async () => {
  const { service, count } = accountService({
    [PATH]: [status([privacy], []), status([terms], ['terms'])],
  });
  const legal = createLegalDocuments(service);
  await legal.checkLegalOnSignIn('u1');
  await legal.checkLegalOnSignIn('u1');
  expect(count(PATH)).toBe(1);
  // Forgets the user, so the same id counts as a new sign-in and takes the second answer.
  legal.clearLegalSession();
  await legal.checkLegalOnSignIn('u1');
  expect(await legal.getLegalCheck()).toMatchObject({ status: { pending: ['terms'] } });
});

test('what arrives after a log-out is never the next check', async () => {
  const accepted = status([{ ...terms, accepted: true }], []);
  const { service, hold } = accountService({
    [PATH]: [status([terms], ['terms'])],
    '/api/legal/accept': [accepted],
  });
  const legal = createLegalDocuments(service);
  await legal.checkLegalOnSignIn('u1');
  // Held only now, since the sign-in check above must get through first.
  const releases = [hold(PATH), hold('/api/legal/accept')];
  const answers = Promise.all([legal.refreshLegalStatus(), legal.acceptLegalDocuments([terms])]);
  await settled();
  legal.clearLegalSession();
  for (const release of releases) release();
  // The overtaken refresh reports a failure, but the acceptance reached the service, so its answer
  // is still handed back. Neither is stored.
  expect(await answers).toEqual([failed, accepted]);
  expect(await legal.getLegalCheck()).toEqual({ state: 'none' });
  expect(await legal.refreshLegalStatus()).toEqual({ state: 'none' });
});

test('documents without a version are not sent', async () => {
  const { service, asked } = accountService();
  const legal = createLegalDocuments(service);
  // An empty version makes the document invalid. The list is then empty, and the call fails before
  // any request.
  expect(await legal.acceptLegalDocuments([{ id: 'terms', version: '' }])).toMatchObject({
    code: 'INVALID_INPUT',
  });
  expect(asked).toEqual([]);
});
