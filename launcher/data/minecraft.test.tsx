// @vitest-environment happy-dom
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { emit } from '#launcher/testing/fake-bridge.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { McSetupProgress } from '#shared/minecraft/server.ts';
import { fail, ok } from '#shared/result.ts';
import { useMcSetupProgress, useMcSetupV2 } from './minecraft.ts';
import { useGameInstallMod } from './mod-changes.ts';
import { useGameSetupStatus } from './setup.ts';

/**
 * Shared by both tests. The setup call has no answer of its own, so the test that uses it must
 * supply one first.
 */
const api = {
  mcGetSetupProgress: async () => ok(null),
  mcSetupV2: vi.fn<Api['mcSetupV2']>(),
  mcGetServerState: async () => ok(partial({ status: 'stopped' })),
  checkGameSetup: vi.fn<Api['checkGameSetup']>(async () => ok(partial({ hasMod: true }))),
  installGameMod: async () => fail('MOD_INSTALL_ERROR', 'Half of it is there'),
} satisfies ApiStubs;

const run: McSetupProgress = {
  gameId: 'blocks',
  kind: 'setup',
  steps: [],
  done: false,
  error: null,
  startedAt: 1,
};

test('a setup that fails at once stays failed when the answer to its start arrives', async () => {
  const next = { ...run, startedAt: 2 };
  // Serves the second start. The one-time implementation below takes precedence for the first.
  api.mcSetupV2.mockResolvedValue(ok(next));
  const failed = { ...run, done: true, error: { code: 'DOWNLOAD_BUSY', message: 'Busy' } };
  // Both pushes arrive before the call answers, and the answer still shows the run as unfinished.
  // The push for 'another' must leave the entry of 'blocks' alone.
  api.mcSetupV2.mockImplementationOnce(async () => {
    emit('onMcSetupProgress', failed);
    emit('onMcSetupProgress', { ...run, gameId: 'another' });
    return ok(run);
  });
  const { result } = renderPageHook(
    () => ({ progress: useMcSetupProgress('blocks'), start: useMcSetupV2() }),
    { api },
  );
  // Lets the first read, which answers null, finish before a run is started.
  await waitFor(() => expect(result.current.progress.isSuccess).toBe(true));
  await act(() => result.current.start.mutateAsync({ gameId: 'blocks' }));
  await waitFor(() => expect(result.current.progress.data).toEqual(failed));

  // No push comes during this start, so its answer is written: the failed run with startedAt 1
  // gives way to the one with startedAt 2.
  await act(() => result.current.start.mutateAsync({ gameId: 'blocks' }));
  await waitFor(() => expect(result.current.progress.data).toEqual(next));
});

test('after a failed install the game’s folder is looked at again', async () => {
  const { result } = renderPageHook(
    () => ({ status: useGameSetupStatus('harbor'), install: useGameInstallMod('harbor') }),
    { api },
  );
  await waitFor(() => expect(result.current.status.data).toEqual({ hasMod: true }));
  // The folder check now answers differently from what is cached, so hasMod can only turn false if
  // the failed install causes a new read.
  api.checkGameSetup.mockResolvedValue(ok(partial({ hasMod: false })));
  // The install is meant to fail, so its rejection is swallowed here.
  await act(() => result.current.install.mutateAsync().catch(() => {}));
  await waitFor(() => expect(result.current.status.data).toEqual({ hasMod: false }));
});
