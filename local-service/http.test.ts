/*
 * Checks the HTTP side of the service from outside: ordered faults, going offline and back,
 * oversized bodies and paths with encoded dots. Each test starts a service of its own.
 */
import { request } from 'node:http';
import { expect, test } from 'vitest';
import { startForTest } from './testing/start.ts';

test('a call that was ordered to fail does so as often as it was told', async () => {
  const { service, call } = await startForTest();
  // The first call uses up the skip, the second takes the single fault and gets the 500 of
  // DB_ERROR, and the third finds the rule spent.
  service.control.fault('GET /api/games*', { code: 'DB_ERROR', skip: 1, times: 1 });
  const answers = [await call('GET /games'), await call('GET /games'), await call('GET /games')];
  expect(answers.map((answer) => answer.status)).toEqual([200, 500, 200]);
  expect(service.control.requests.map((seen) => seen.path)).toEqual(Array(3).fill('/api/games'));
});

test('a service that was unreachable comes back under the same address', async () => {
  const { service, call } = await startForTest();
  await service.control.offline(true);
  await expect(call('GET /games')).rejects.toThrow();
  await service.control.offline(false);
  expect((await call('GET /games')).ok).toBe(true);
});

test('a body that is too large is refused in words, not by a lost connection', async () => {
  const { call } = await startForTest();
  const body = { gameId: 'x'.repeat(3 * 1024 * 1024) };
  expect(await call('POST /user-games', body)).toMatchObject({
    status: 413,
    error: { code: 'FILE_TOO_LARGE' },
  });
});

test('a path can’t climb out of its place, however it is written', async () => {
  const { service } = await startForTest();
  const { port } = new URL(service.origin);
  const statusOf = (path: string) =>
    new Promise((resolve) => {
      // Sends the path as raw text; building a URL from it would resolve the encoded dots before
      // they left the test. `resume` discards the body, which nobody reads here.
      request({ port, path, host: '127.0.0.1' }, (response) => resolve(response.resume().statusCode)).end();
    });
  // Resolved, this would be the open route for the application's status.
  expect(await statusOf('/api/games/%2e%2e/app-status')).toBe(404);
  // Shows that the 404 above came from the spelling of the path, not from a missing route.
  expect(await statusOf('/api/app-status')).toBe(200);
});
