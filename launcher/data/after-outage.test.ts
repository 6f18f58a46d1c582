// @vitest-environment happy-dom
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import type { AppStatus } from '#shared/app/content.ts';
import { fail, ok } from '#shared/result.ts';
import { queryClient } from './query-client.ts';
import { appStatusOpts } from './system.ts';
import { useWebhookMappings, webhookOpts } from './webhooks.ts';

// Mounts a failing read, then lets the service answer during maintenance, after it, and after it
// again, counting what is asked each time.
test('what an outage kept from being read comes by itself, and is asked for once after each', async () => {
  const offline = fail('NETWORK_ERROR', 'Offline');
  const getWebhookMappings = vi.fn<Api['getWebhookMappings']>(async () => offline);
  let isMaintained = true;
  const getAppStatus: Api['getAppStatus'] = async () =>
    ok(partial<AppStatus>({ maintenance: partial({ active: isMaintained }) }));
  const { result } = renderPageHook(useWebhookMappings, { api: { getWebhookMappings, getAppStatus } });
  // Waiting for no fetch at all lets the reads that an answer sets off finish before they are
  // counted.
  const quiet = () => waitFor(() => expect(queryClient.isFetching()).toBe(0));
  const requestsAfter = async (event: () => Promise<unknown>) => {
    // Cleared first, so the count covers this event alone and not the mount or earlier steps.
    getWebhookMappings.mockClear();
    await act(event);
    await quiet();
    return getWebhookMappings.mock.calls.length;
  };
  // With a `staleTime` of 0 the status is really fetched, and its success is the event that
  // `repeatFailedReads` acts on.
  const serviceAnswers = () => queryClient.fetchQuery({ ...appStatusOpts, staleTime: 0 });
  await quiet();

  expect(await requestsAfter(serviceAnswers)).toBe(0);
  isMaintained = false;
  expect(await requestsAfter(serviceAnswers)).toBeGreaterThan(0);
  // The repeated read failed too, so its query is still marked as repeated and is passed over.
  expect(await requestsAfter(serviceAnswers)).toBe(0);

  // A success takes the mark off. The failure that follows therefore counts as a new outage, and
  // is repeated once more.
  getWebhookMappings.mockResolvedValue(ok([]));
  await act(() => result.current.refetch());
  getWebhookMappings.mockResolvedValue(offline);
  await act(() => result.current.refetch());
  getWebhookMappings.mockResolvedValue(ok([]));
  expect(await requestsAfter(serviceAnswers)).toBe(1);
  expect(queryClient.getQueryState(webhookOpts.mappings.queryKey)?.status).toBe('success');
});
