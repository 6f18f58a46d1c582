import { expect, test } from 'vitest';
import { t } from '#launcher/kit/text.ts';
import { partial } from '#launcher/testing/fixtures.ts';
import type {
  McServerConfig,
  McServerState,
  McSetupProgress,
  McSetupStep,
} from '#shared/minecraft/server.ts';
import { mcReadinessSteps } from './steps.tsx';

const config = partial<McServerConfig>({ serverJar: 'paper.jar', stack: 'v2', pluginInstalled: true });
const failedPlugin = { code: 'PLUGIN_FAILED', message: '' } as const;
const failedRun = (server: McSetupStep['state']) =>
  partial<McSetupProgress>({
    steps: [{ key: 'server', state: server }],
    done: true,
    error: { code: 'DOWNLOAD_FAILED', message: '' },
  });
const playing: Partial<McServerState> = { status: 'running', players: ['Mira'], giftsConnected: true };

test.each<[string, Partial<McServerState>, McSetupProgress | null, string, string?]>([
  ["the game's plugin didn't load", { ...playing, issue: failedPlugin }, null, 'done done done bad'],
  [
    "the streamer's own plugin didn't load",
    { ...playing, issue: { ...failedPlugin, detail: { otherPlugin: true } } },
    null,
    'done done done done',
  ],
  ['a problem stopped it', { status: 'error', issue: failedPlugin }, null, 'done bad todo todo'],
  [
    "the streamer's own plugin failed last time",
    { issue: { ...failedPlugin, detail: { otherPlugin: true } } },
    null,
    'done next todo todo',
    'Start server',
  ],
  [
    "it stopped after the streamer's own plugin failed",
    { status: 'error', issue: { ...failedPlugin, detail: { otherPlugin: true } } },
    null,
    'done bad todo todo',
    'Start server',
  ],
  ['only strangers are in', { ...playing, giftsConnected: false }, null, 'done done done busy'],
  ['an update failed after the JAR', {}, failedRun('done'), 'bad next todo todo', 'Try again'],
  ['an update failed before the JAR', {}, failedRun('error'), 'done next todo todo', 'Start server'],
  [
    'the migration failed',
    { config: { ...config, stack: undefined } },
    failedRun('waiting'),
    'warn next todo todo',
    'Back up & update',
  ],
])('the checklist when %s', (_, change, progress, states, button) => {
  const state = partial<McServerState>({ status: 'stopped', players: [], config, ...change });
  const steps = mcReadinessSteps(t, partial({ game: { name: 'Blockfolk' }, state, progress }), partial({}));
  expect(steps.map((step) => step.state).join(' ')).toBe(states);
  expect(steps.find((step) => step.cta)?.cta?.label).toBe(button);
});
