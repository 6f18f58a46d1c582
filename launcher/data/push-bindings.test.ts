// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { ok } from '#shared/result.ts';

type Listener = (payload: unknown) => void;
const pushes = new Map<string, Listener>();
const answers: ((answer: unknown) => void)[] = [];
vi.stubGlobal(
  'api',
  new Proxy(
    {},
    {
      get: (_, name: string) => {
        if (!name.startsWith('on')) return () => new Promise((answer) => answers.push(answer));
        return (listener: Listener) => {
          pushes.set(name, listener);
          return () => pushes.delete(name);
        };
      },
    },
  ),
);
const { bindIpcEvents } = await import('./push-bindings.ts');
const { queryClient } = await import('./query-client.ts');
const { liveOpts } = await import('./live.ts');
const { systemKeys } = await import('./query-keys.ts');

const push = (name: string, payload?: unknown) => pushes.get(name)?.(payload);
beforeEach(() => queryClient.clear());

test('an answer that was on its way never takes the place of what was pushed since', async () => {
  const end = bindIpcEvents();
  const asked = queryClient.fetchQuery(liveOpts.status).catch(() => 'given up');
  await vi.waitFor(() => expect(answers).toHaveLength(1));
  push('onLiveStatus', { state: 'connected' });
  answers[0]?.(ok({ state: 'disconnected' }));
  await asked;
  expect(queryClient.getQueryData(liveOpts.status.queryKey)).toMatchObject({ state: 'connected' });
  end();
  expect(pushes.size).toBe(0);
});

test('an update keeps its version on the way, and tells each whole percent once', () => {
  const end = bindIpcEvents();
  const shown = vi.fn();
  queryClient.getQueryCache().subscribe(({ type }) => type === 'updated' && shown());
  push('onAutoUpdateAvailable', { version: '2.0' });
  shown.mockClear();
  for (const percent of [10.1, 10.2, 10.4, 11]) push('onAutoUpdateProgress', { percent });
  expect(queryClient.getQueryData(systemKeys.autoUpdate)).toEqual({
    state: 'downloading',
    info: { version: '2.0', percent: 11 },
  });
  expect(shown).toHaveBeenCalledTimes(2);
  end();
});
