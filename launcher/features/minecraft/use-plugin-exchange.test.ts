// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { McServerState } from '#shared/minecraft/server.ts';
import { ok } from '#shared/result.ts';
import { usePluginExchange } from './use-plugin-exchange.ts';

// Only the exchange cases fake the clock, but restoring it here also covers a case that fails
// halfway, so no later test inherits frozen timers.
afterEach(() => vi.useRealTimers());

// The wait gives up after 65 000 ms. An end at 61 000 is noticed, so the install runs; one at 600
// 000 isn't, so the exchange fails before installing. The 'error' case is still stopped because
// its pid is set, but isn't started again since it didn't count as up.
test.each([
  {
    status: 'running',
    endsAfterMs: 61_000,
    steps: ['stop', 'ended', 'install', 'start'],
    error: 'Disk full',
  },
  { status: 'error', endsAfterMs: 2000, steps: ['stop', 'ended', 'install'], error: 'Disk full' },
  { status: 'running', endsAfterMs: 600_000, steps: ['stop', 'start'], error: 'still shutting down' },
] as const)(
  'a failed exchange on a process that is $status and ends after $endsAfterMs ms',
  async (given) => {
    vi.useFakeTimers();
    const steps: string[] = [];
    let state = partial<McServerState>({ status: given.status, pid: 7 });
    const { result } = renderPageHook(() => usePluginExchange('blocks'), {
      api: {
        mcGetServerState: async () => ok(state),
        async mcStopServer() {
          steps.push('stop');
          // Stopping answers at once while the process lives on, so the exchange has to poll for
          // the end.
          setTimeout(() => {
            steps.push('ended');
            state = { ...state, status: 'stopped', pid: null };
          }, given.endsAfterMs);
          return ok(state);
        },
        async mcInstallPlugin() {
          steps.push('install');
          return { ok: false, code: 'INSTALL_FAILED', message: 'Disk full' };
        },
      },
    });
    await act(async () => {
      const exchange = result.current.exchange('install', {
        startAgain: async () => void steps.push('start'),
      });
      // Both run together: the polling moves only with the fake clock, and the rejection needs its
      // handler before the clock advances.
      await Promise.all([expect(exchange).rejects.toThrow(given.error), vi.advanceTimersByTimeAsync(70_000)]);
    });
    expect(steps).toEqual(given.steps);
    expect(result.current.pending).toBeNull();
  },
);
