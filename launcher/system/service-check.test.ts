// @vitest-environment happy-dom

import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPageHook, stubApi } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { probeServers, useServiceCheck } from './service-check.ts';

const getBanner = vi.fn<Api['getBanner']>(async () => fail('NETWORK_ERROR', ''));
const api = { getBanner } satisfies ApiStubs;

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
});
/**
 * The async variant lets promises settle between timers, and `act` applies the state changes that
 * follow before the test reads them.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

test('it asks less and less often, at once when the network returns, and once for each time that it is back', async () => {
  const check = vi.fn(async () => false);
  const onRecovered = vi.fn();
  // No failure gives 5 seconds, one gives 10, and from the second on it stays at 15.
  const delayAfter = (failures: number) => [5, 10][failures] ?? 15;
  const { result } = renderPageHook(() => useServiceCheck({ check, onRecovered, delayAfter }), { api });
  const secondsLeft = async () => {
    await pass(0);
    return result.current.left;
  };
  expect(await secondsLeft()).toBe(5);
  for (const second of [5, 10]) {
    // The hook arms each one-second timer in an effect after the render before it, so time has to
    // pass second by second with a render in between.
    for (let passed = 0; passed < second; passed += 1) await pass(1000);
  }
  expect(check).toHaveBeenCalledTimes(2);
  // Both checks answered false, so two failures in a row lead to the 15.
  expect(await secondsLeft()).toBe(15);

  // Keeps the third check pending until the test answers it, so that another request can arrive
  // while it runs.
  let answer = (_isBack: boolean) => {};
  check.mockImplementation(
    () =>
      new Promise((resolve) => {
        answer = resolve;
      }),
  );
  act(() => void window.dispatchEvent(new Event('online')));
  // The `online` event has already started a check, so this request is dropped and the count stops
  // at 3 instead of 4.
  act(() => result.current.checkNow());
  expect(check).toHaveBeenCalledTimes(3);
  answer(true);
  await pass(0);
  expect(onRecovered).toHaveBeenCalledTimes(1);
});

// A refusal such as `UNAUTHORIZED` still proves that somebody answered. A transient code or a
// rejected call doesn't.
test.each([
  [ok(null), true],
  [fail('UNAUTHORIZED', ''), true],
  [fail('SERVICE_UNAVAILABLE', ''), false],
  [new Error('The main process is gone'), false],
])('answer %# says whether the service is there', async (answer, isThere) => {
  stubApi(api);
  getBanner.mockImplementationOnce(() =>
    answer instanceof Error ? Promise.reject(answer) : Promise.resolve(answer),
  );
  expect(await probeServers()).toBe(isThere);
});
