// @vitest-environment happy-dom
import { QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import type { McServerConfig, McServerState, McSetupProgress } from '#shared/minecraft/server.ts';
import { fail, ok } from '#shared/result.ts';

let push: (progress: McSetupProgress) => void = () => {};
const api = {
  onMcSetupProgress(listener: typeof push) {
    push = listener;
    return () => {};
  },
  mcGetSetupProgress: async () => ok(null),
  mcSetupV2: async (): Promise<unknown> => ok(null),
  mcGetServerState: async () => ok(null),
  checkGameSetup: vi.fn(async () => ok({ hasMod: true })),
  installGameMod: async () => fail('MOD_INSTALL_ERROR', 'Half of it is there'),
};
vi.stubGlobal('api', api);
const { queryClient } = await import('./query-client.ts');
const { useMcSetupProgress, useMcSetupV2 } = await import('./minecraft.ts');
const { useGameInstallMod, useGameSetupStatus } = await import('./setup.ts');
const { backupsFolder, mapUpdateVersion, mcPhase } = await import('./minecraft-server.ts');
const { MB, nextSpeed, setupPercent, toMb } = await import('./minecraft-progress.ts');

afterEach(() => {
  cleanup();
  queryClient.clear();
});
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
const run: McSetupProgress = {
  gameId: 'blocks',
  kind: 'setup',
  steps: [],
  done: false,
  error: null,
  startedAt: 1,
};

test('a setup that fails at once stays failed when the answer to its start arrives', async () => {
  const failed = { ...run, done: true, error: { code: 'DOWNLOAD_BUSY', message: 'Busy' } };
  vi.spyOn(api, 'mcSetupV2').mockImplementationOnce(async () => {
    push(failed);
    push({ ...run, gameId: 'another' });
    return ok(run);
  });
  const { result } = renderHook(() => ({ progress: useMcSetupProgress('blocks'), start: useMcSetupV2() }), {
    wrapper,
  });
  await waitFor(() => expect(result.current.progress.isSuccess).toBe(true));
  await act(() => result.current.start.mutateAsync({ gameId: 'blocks' }));
  await waitFor(() => expect(result.current.progress.data).toEqual(failed));

  await act(() => result.current.start.mutateAsync({ gameId: 'blocks' }));
  await waitFor(() => expect(result.current.progress.data).toBeNull());
});

test('after a failed install the game’s folder is looked at again', async () => {
  const { result } = renderHook(
    () => ({ status: useGameSetupStatus('harbor'), install: useGameInstallMod('harbor') }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.status.data).toEqual({ hasMod: true }));
  api.checkGameSetup.mockResolvedValue(ok({ hasMod: false }));
  await act(() => result.current.install.mutateAsync().catch(() => {}));
  await waitFor(() => expect(result.current.status.data).toEqual({ hasMod: false }));
});

const server = (state: Partial<McServerState>, serverJar = 'paper.jar') =>
  ({ status: 'stopped', issue: null, config: { serverJar }, ...state }) as McServerState;
test.each([
  ['installing', server({ status: 'running' }), run],
  ['running', server({ status: 'running' }), { ...run, done: true }],
  ['connected', server({ status: 'running', giftsConnected: true }), null],
  ['not-set-up', server({ status: 'running' }, ''), null],
  ['error', server({ status: 'error' }), null],
  ['off', server({}), null],
] as const)('a server is "%s"', (phase, state, progress) => expect(mcPhase(state, progress)).toBe(phase));

test.each([
  [3, 2, 3, null],
  [3, 2, 2, 3],
  [3, undefined, undefined, null],
])(
  'map %s over %s, %s declined, is offered as %s',
  (mapVersion, installedMapVersion, dismissedMapVersion, offer) => {
    const pack = { hasMap: true, mapVersion, levelName: 'world' };
    expect(mapUpdateVersion({ pack, installedMapVersion, dismissedMapVersion } as McServerConfig)).toBe(
      offer,
    );
  },
);

test('sizes, speeds and folders are told as people expect them', () => {
  expect([0, 1.5 * MB, 9.96 * MB, 10 * MB].map(toMb)).toEqual(['0.1', '1.5', '10', '10']);
  const steps = ['done', 'done', 'skipped', 'active', 'waiting', 'waiting'] as const;
  const half = { bytesDone: 1, bytesTotal: 2 };
  expect(setupPercent({ steps: steps.map((state) => ({ key: 'java', state, ...half })) })).toBe(58);
  const before = { bytes: MB, at: 0, speed: 0.5 * MB };
  expect(nextSpeed(before, 2 * MB, 1000).speed).toBeCloseTo(0.7 * MB);
  expect(nextSpeed(before, 0, 1000).speed).toBe(0);
  expect(['C:\\Server\\', '/srv/mc//'].map(backupsFolder)).toEqual([
    'C:\\Server\\backups',
    '/srv/mc/backups',
  ]);
});
