import { expect, test } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { McServerConfig, McServerState, McSetupProgress } from '#shared/minecraft/server.ts';
import { MB, nextSpeed, setupPercent, toMb } from './minecraft-progress.ts';
import { backupsFolder, mapUpdateVersion, mcPhase } from './minecraft-server.ts';

const server = (state: Partial<McServerState>, serverJar = 'paper.jar') =>
  ({ status: 'stopped', issue: null, config: { serverJar }, ...state }) as McServerState;
test.each([
  ['installing', server({ status: 'running' }), partial<McSetupProgress>({ done: false })],
  ['running', server({ status: 'running' }), partial<McSetupProgress>({ done: true })],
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
