/*
 * Checks that codes on the cause of a `TypeError` reading "fetch failed" come out under Chromium's
 * names, unknown ones as `ERR_FAILED`, with the cause kept.
 */
import { expect, test } from 'vitest';
import { namedFailure } from './network-errors.ts';

test.each([
  ['EAI_AGAIN', 'net::ERR_NAME_NOT_RESOLVED'],
  ['EHOSTUNREACH', 'net::ERR_ADDRESS_UNREACHABLE'],
  ['UND_ERR_HEADERS_TIMEOUT', 'net::ERR_TIMED_OUT'],
  ['DEPTH_ZERO_SELF_SIGNED_CERT', 'net::ERR_CERT_AUTHORITY_INVALID'],
  [undefined, 'net::ERR_FAILED'],
])('a request that fails with %s says %s', (code, message) => {
  const cause = Object.assign(new Error('why'), { code });
  expect(namedFailure(new TypeError('fetch failed', { cause }))).toMatchObject({ message, cause });
});
