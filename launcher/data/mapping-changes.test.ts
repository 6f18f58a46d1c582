// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import { expect, test } from 'vitest';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { useCreateTriggerMapping } from './mapping-changes.ts';
import { triggerMappingOpts } from './mappings.ts';
import { queryClient } from './query-client.ts';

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
