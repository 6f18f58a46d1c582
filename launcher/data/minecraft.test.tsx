// @vitest-environment happy-dom
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { emit } from '#launcher/testing/fake-bridge.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { McServerConfig, McServerState, McSetupProgress } from '#shared/minecraft/server.ts';
import { fail, ok } from '#shared/result.ts';
import { useMcSetupProgress, useMcSetupV2 } from './minecraft.ts';
import { MB, nextSpeed, setupPercent, toMb } from './minecraft-progress.ts';
import { backupsFolder, mapUpdateVersion, mcPhase } from './minecraft-server.ts';
import { useGameInstallMod } from './mod-changes.ts';
import { useGameSetupStatus } from './setup.ts';

const api = {
  mcGetSetupProgress: async () => ok(null),
  mcSetupV2: vi.fn<Api['mcSetupV2']>(),
  mcGetServerState: async () => ok(server({})),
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
  api.mcSetupV2.mockResolvedValue(ok(next));
  const failed = { ...run, done: true, error: { code: 'DOWNLOAD_BUSY', message: 'Busy' } };
  api.mcSetupV2.mockImplementationOnce(async () => {
    emit('onMcSetupProgress', failed);
    emit('onMcSetupProgress', { ...run, gameId: 'another' });
    return ok(run);
  });
  const { result } = renderPageHook(
    () => ({ progress: useMcSetupProgress('blocks'), start: useMcSetupV2() }),
    { api },
  );
  await waitFor(() => expect(result.current.progress.isSuccess).toBe(true));
  await act(() => result.current.start.mutateAsync({ gameId: 'blocks' }));
  await waitFor(() => expect(result.current.progress.data).toEqual(failed));

  await act(() => result.current.start.mutateAsync({ gameId: 'blocks' }));
  await waitFor(() => expect(result.current.progress.data).toEqual(next));
});

test('after a failed install the game’s folder is looked at again', async () => {
  const { result } = renderPageHook(
    () => ({ status: useGameSetupStatus('harbor'), install: useGameInstallMod('harbor') }),
    { api },
  );
  await waitFor(() => expect(result.current.status.data).toEqual({ hasMod: true }));
  api.checkGameSetup.mockResolvedValue(ok(partial({ hasMod: false })));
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
