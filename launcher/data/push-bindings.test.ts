// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import { emit, listenerCount, stubApi } from '#launcher/testing/fake-bridge.ts';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { LiveStatus } from '#shared/live/session.ts';
import type { IpcResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { liveOpts } from './live.ts';
import { bindIpcEvents } from './push-bindings.ts';
import { queryClient } from './query-client.ts';
import { systemKeys } from './query-keys.ts';

// The client is shared by the whole module, so entries left by one test would reach the next.
beforeEach(() => queryClient.clear());

test('an answer that was on its way never takes the place of what was pushed since', async () => {
  const answer = deferred<IpcResult<LiveStatus>>();
  const getLiveStatus = vi.fn(() => answer.promise);
  stubApi({ getLiveStatus });
  const end = bindIpcEvents();
  // The push cancels this fetch, which may reject it; the catch keeps that from failing the test.
  const asked = queryClient.fetchQuery(liveOpts.status).catch(() => 'given up');
  await vi.waitFor(() => expect(getLiveStatus).toHaveBeenCalledOnce());
  emit('onLiveStatus', liveStatus({ state: 'connected' }));
  // The older answer arrives after the push. Without the cancel it would overwrite 'connected'.
  answer.resolve(ok(liveStatus()));
  await asked;
  expect(queryClient.getQueryData(liveOpts.status.queryKey)).toMatchObject({ state: 'connected' });
  end();
  // The returned function has to remove every listener that was bound.
  expect(listenerCount()).toBe(0);
});

test('an update keeps its version on the way, and tells each whole percent once', () => {
  const end = bindIpcEvents();
  const shown = vi.fn();
  queryClient.getQueryCache().subscribe(({ type }) => type === 'updated' && shown());
  emit('onAutoUpdateAvailable', partial({ version: '2.0' }));
  // The 'available' push has updated the cache as well; only the progress updates are to be
  // counted.
  shown.mockClear();
  // Rounded, these are 10, 10, 10 and 11, so 10.1 and 11 are written and the two between are
  // skipped.
  for (const percent of [10.1, 10.2, 10.4, 11]) emit('onAutoUpdateProgress', partial({ percent }));
  expect(queryClient.getQueryData(systemKeys.autoUpdate)).toEqual({
    state: 'downloading',
    info: { version: '2.0', percent: 11 },
  });
  expect(shown).toHaveBeenCalledTimes(2);
  end();
});
