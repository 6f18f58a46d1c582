import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { settled } from '#shared/testing/virtual-clock.ts';
import { createSignInGeneration } from './sign-in-generation.ts';
import { writeQueue } from './write-queue.ts';

test('an edit that waits behind a slow one never reaches the next account', async () => {
  const session = createSignInGeneration();
  const inTurn = writeQueue({ session });
  const sent: string[] = [];
  const write = (text: string, answer: ApiResult<null> | Promise<ApiResult<null>> = ok(null)) =>
    inTurn('title', async () => {
      sent.push(text);
      return answer;
    });
  let release = (_: ApiResult<null>) => {};
  const late = new Promise<ApiResult<null>>((resolve) => {
    release = resolve;
  });
  const writes = [write('slow', late), write('waiting')];
  await settled();
  session.grow();
  writes.push(write('next account'));
  release(ok(null));
  expect(await Promise.all(writes)).toMatchObject([{ ok: true }, { code: 'SESSION_CHANGED' }, { ok: true }]);
  expect(sent).toEqual(['slow', 'next account']);
});
