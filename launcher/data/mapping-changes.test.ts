// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { useCreateTriggerMapping, useSwitchTriggerMapping } from './mapping-changes.ts';
import { triggerMappingOpts } from './mappings.ts';
import { queryClient } from './query-client.ts';
import { heldWrites, pass } from './saving/testing/held-writes.ts';

test('a new gift event shows even when the list can’t be read again', async () => {
  const created: TriggerMapping = { id: 'new', gameId: 'isles', trigger: 'share', enabled: true };
  const { queryKey } = triggerMappingOpts.list('isles');
  queryClient.setQueryData(queryKey, []);
  const { result } = renderPageHook(useCreateTriggerMapping, {
    api: {
      createTriggerMapping: async () => ok(created),
      getTriggerMappings: async () => fail('NETWORK_ERROR', 'fetch failed'),
    },
  });
  await act(() => result.current.mutateAsync({ gameId: 'isles', trigger: 'share' }));
  expect(queryClient.getQueryData(queryKey)).toEqual([created]);
});

test('a switch moves at once, quick presses end in the last one, and a refused one goes back', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const rule: TriggerMapping = { id: 'r1', gameId: 'isles', trigger: 'share', enabled: true };
  const { queryKey } = triggerMappingOpts.list('isles');
  queryClient.setQueryData(queryKey, [rule]);
  const service = heldWrites<boolean>();
  const { result } = renderPageHook(useSwitchTriggerMapping, {
    api: {
      updateTriggerMapping: async ({ enabled = true }) =>
        ok({ ...rule, enabled: await service.send(enabled) }),
    },
  });
  const isOn = () => queryClient.getQueryData(queryKey)?.[0]?.enabled;
  for (const enabled of [false, true, false]) {
    result.current.mutate({ id: 'r1', gameId: 'isles', enabled });
    await pass();
    expect(isOn()).toBe(enabled);
  }
  await service.accept(false);
  await service.accept(true);
  expect(isOn()).toBe(false);
  await service.refuse(false);
  expect(isOn()).toBe(true);
});
