import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createDayStateStore } from './day-store.ts';

test('records replace a damaged file, and last until the day ends', async () => {
  const path = join(await temporaryFolder(), 'day.json');
  await writeFile(path, '{"day');
  const clock = virtualClock();
  const open = () => createDayStateStore(path, clock, expect.unreachable);
  const store = open();
  store.set('a', { v: 1 });
  store.set('b', { v: 2 });
  await store.settled();
  expect([open().get('a'), open().get('b')]).toEqual([{ v: 1 }, { v: 2 }]);
  await clock.advance(24 * 3600_000);
  expect([store.get('a'), open().get('a')]).toEqual([null, null]);
});

test('a record that can’t be written stays in memory', async () => {
  const notAFolder = join(await temporaryFolder(), 'file');
  await writeFile(notAFolder, '');
  const onError = vi.fn();
  const store = createDayStateStore(join(notAFolder, 'day.json'), virtualClock(), onError);
  store.set('a', { v: 1 });
  await store.settled();
  expect(onError).toHaveBeenCalledOnce();
  expect(store.get('a')).toEqual({ v: 1 });
});
