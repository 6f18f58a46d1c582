/*
 * Checks how local changes, stored values and the last good read are merged, with an in-memory
 * service in place of the real one. The tests steer that service through two switches: one makes
 * calls fail, the other holds back answers until the test lets them go. By choosing when an answer
 * arrives, they set up the races between reads, writes and a change of account.
 */
import { expect, test } from 'vitest';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { settled } from '#shared/testing/virtual-clock.ts';
import { createSettingsGroup } from './settings-group.ts';

function group({ keepsLastRead = true, waitsForSave = false } = {}) {
  const stored: Record<string, string> = { enabled: 'true', volume: '1' };
  const held: (() => void)[] = [];
  const service = { reachable: true, slow: false };
  // The work is done at once and only the answer is delayed, as if the service had stored a value
  // but its reply were still on the way. Both switches are read during the call itself, so
  // changing them later doesn't affect a call already made.
  async function answer<T>(work: () => T): Promise<ApiResult<T>> {
    const value = service.reachable ? ok(work()) : fail('NETWORK_ERROR', 'fetch failed');
    if (service.slow) await new Promise<void>((resolve) => held.push(resolve));
    return value;
  }
  const settings = createSettingsGroup({
    service: {
      get: (() => answer(() => ({ settings: { ...stored } }))) as never,
      put: ((_: string, { key, value }: { key: string; value: string }) =>
        answer(() => {
          stored[key] = value;
          return { settings: { ...stored } };
        })) as never,
    },
    path: '/api/x',
    keepsLastRead,
    waitsForSave,
  });
  return { settings, service, stored, held };
}

test('a change that could not be saved stays in force until a save succeeds', async () => {
  const { settings, service, stored } = group();
  service.reachable = false;
  expect(await settings.write({ key: 'enabled', value: 'false' })).toMatchObject({ code: 'NETWORK_ERROR' });
  service.reachable = true;
  expect(await settings.read()).toEqual(ok({ enabled: 'false', volume: '1' }));
  // Once saved, the change no longer outranks the service: the read below begins after the save,
  // so the value set directly in the store wins.
  await settings.write({ key: 'enabled', value: 'false' });
  stored.enabled = 'true';
  expect(await settings.read()).toEqual(ok({ enabled: 'true', volume: '1' }));
});

test('a read that began before a change does not undo it', async () => {
  const { settings, service, held } = group();
  service.slow = true;
  const reading = settings.read();
  // The read has already taken its snapshot with volume 1 and waits in held; the write that
  // follows is answered immediately.
  service.slow = false;
  await settings.write({ key: 'volume', value: '0.5' });
  for (const letGo of held) letGo();
  // The read began at time 1 and the save finished at time 3, so 0.5 is laid over the older
  // snapshot.
  expect(await reading).toEqual(ok({ enabled: 'true', volume: '0.5' }));
});

test('writes of one key go out in order', async () => {
  const { settings, service, stored, held } = group();
  service.slow = true;
  const writes = ['0.1', '0.2'].map((value) => settings.write({ key: 'volume', value }));
  await settled();
  // The first value is stored but its answer is held, so the second write is still waiting in the
  // queue.
  expect(stored.volume).toBe('0.1');
  held.shift()?.();
  await settled();
  held.shift()?.();
  await Promise.all(writes);
  expect(stored.volume).toBe('0.2');
});

test('without one good read the failure is the answer, afterwards the last one', async () => {
  const { settings, service } = group();
  service.reachable = false;
  expect(await settings.read()).toMatchObject({ code: 'NETWORK_ERROR' });
  service.reachable = true;
  await settings.read();
  service.reachable = false;
  expect(await settings.read()).toMatchObject({ ok: true });
  // Forgetting drops the last good read too, so the next outage shows as a failure again.
  settings.forget();
  expect(await settings.read()).toMatchObject({ code: 'NETWORK_ERROR' });
});

test('an outage brings back no value that was changed elsewhere since', async () => {
  const { settings, service, stored } = group();
  await settings.write({ key: 'volume', value: '0.5' });
  stored.volume = '0.2';
  await settings.read();
  await settings.write({ key: 'enabled', value: 'false' });
  service.reachable = false;
  // The last good read began at time 3. The volume was saved at 2 and gives way to the stored 0.2;
  // the switch to false was saved at 5 and is laid on top.
  expect(await settings.read()).toEqual(ok({ enabled: 'false', volume: '0.2' }));
});

test('what waits for its save never was in force when that fails', async () => {
  const { settings, service } = group({ waitsForSave: true });
  service.reachable = false;
  await settings.write({ key: 'enabled', value: 'false' });
  // Had the failed change been kept, this read would show it over the stored value.
  service.reachable = true;
  expect(await settings.read()).toEqual(ok({ enabled: 'true', volume: '1' }));
});

test('of changes that belong together none is saved after one that failed, but all are in force', async () => {
  const { settings, service, stored } = group();
  service.reachable = false;
  const pair = [
    { key: 'enabled', value: 'false' },
    { key: 'volume', value: '0' },
  ];
  const writing = settings.write(...pair);
  await settled();
  // The service works again before the result is looked at, so a second put would succeed if it
  // were sent. The stored volume of 1 proves that it wasn't.
  service.reachable = true;
  expect(await writing).toMatchObject({ code: 'NETWORK_ERROR' });
  expect(stored.volume).toBe('1');
  expect(await settings.read()).toEqual(ok({ enabled: 'false', volume: '0' }));
});

test('a change that waits for its turn never reaches another account', async () => {
  const { settings, service, stored, held } = group();
  service.slow = true;
  const writes = ['0.1', '0.2'].map((value) => settings.write({ key: 'volume', value }));
  await settled();
  // The account changes while the second write is queued; it compares accounts when its turn comes
  // and stops before the put.
  settings.forget();
  held.shift()?.();
  expect(await writes[1]).toMatchObject({ code: 'SESSION_CHANGED' });
  expect(stored.volume).toBe('0.1');
});
