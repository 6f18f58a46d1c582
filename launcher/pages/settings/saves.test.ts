// @vitest-environment happy-dom
import { expect, onTestFinished, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { settingsSaves, trackedChoice } from './saves.ts';

test('a late failure takes no newer choice back, and a choice that waited gives way', async () => {
  onTestFinished(settingsSaves.watch());
  const first = deferred<void>();
  const save = vi.fn((value: string) =>
    value === 'speakers'
      ? first.promise.then(() => Promise.reject(new Error('Disk full')))
      : Promise.resolve(),
  );
  const { state, choose } = trackedChoice('audio', save);

  choose('speakers');
  await vi.waitFor(() => expect(save).toHaveBeenCalled());
  choose('monitor');
  choose('headset');
  const seen: unknown[] = [];
  state.subscribe(() => seen.push(state.get()));
  first.resolve();

  await vi.waitFor(() => expect(settingsSaves.state.get().status).toBe('saved'));
  expect(save.mock.calls).toEqual([['speakers'], ['headset']]);
  expect(seen).toEqual([{ pending: { value: 'headset' } }, {}]);
});
