// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { deferred } from '#launcher/testing/deferred.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { DEFAULT_MUTE_WHEEL_CONFIG } from '#shared/mute-wheel/config.ts';
import { ok } from '#shared/result.ts';
import { editWheel } from '../draft.ts';
import { useTests } from './use-tests.ts';

test('a test that waits for a save is the only one', async () => {
  // Holds the save open until the test resolves it, which keeps the first press waiting.
  const saved = deferred<Awaited<ReturnType<Api['updateMuteWheel']>>>();
  const muteWheelTestFrame = vi.fn<Api['muteWheelTestFrame']>(async () => ok({ status: 'sent' }));
  const api = { updateMuteWheel: () => saved.promise, muteWheelTestFrame };
  const { result } = renderPageHook(() => useTests(DEFAULT_MUTE_WHEEL_CONFIG, 'overlay'), { api });
  // Leaves an edit for flushWheel to save; the overlay test starts after that.
  editWheel({ style: { text: { muteTitle: 'Hush' } } });
  // Each press gets its own act and reads result.current again, so the later ones see `waiting`
  // from a fresh render.
  for (const action of ['mute', 'mute', 'demute'] as const) act(() => void result.current.test(action));
  expect(result.current.waiting).toBe('mute');

  const wheel = { enabled: true, exists: true, obsUrl: null, config: DEFAULT_MUTE_WHEEL_CONFIG };
  await act(async () => saved.resolve(ok(wheel)));
  // A queue of 0 shows that the ignored presses weren't stored for later. One relayed frame
  // confirms that a single test started.
  expect(result.current).toMatchObject({ waiting: null, shown: { frame: { queued: 0 } } });
  expect(muteWheelTestFrame).toHaveBeenCalledOnce();
});
