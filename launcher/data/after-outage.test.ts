// @vitest-environment happy-dom
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Api } from '#launcher/testing/render-page.tsx';
import { renderPageHook } from '#launcher/testing/render-page.tsx';
import { fail, ok } from '#shared/result.ts';
import { queryClient } from './query-client.ts';
import { appStatusOpts } from './system.ts';
import { useWebhookMappings } from './webhooks.ts';

test('what an outage kept from being read comes by itself once the service answers, and is asked for once', async () => {
  const getWebhookMappings = vi.fn<Api['getWebhookMappings']>(async () => fail('NETWORK_ERROR', 'Offline'));
  const getAppStatus: Api['getAppStatus'] = async () => ok({ maintenance: false, minDesktopVersion: null });
  const { result } = renderPageHook(useWebhookMappings, { api: { getWebhookMappings, getAppStatus } });
  const failed = () => waitFor(() => expect(result.current.isError && !result.current.isFetching).toBe(true));
  const serviceAnswers = () => act(() => queryClient.fetchQuery({ ...appStatusOpts, staleTime: 0 }));
  await failed();

  const before = getWebhookMappings.mock.calls.length;
  await serviceAnswers();
  await failed();
  const tries = getWebhookMappings.mock.calls.length;
  expect(tries).toBeGreaterThan(before);
  await serviceAnswers();
  expect(getWebhookMappings).toHaveBeenCalledTimes(tries);

  getWebhookMappings.mockResolvedValue(ok([]));
  await act(() => result.current.refetch());
  getWebhookMappings.mockResolvedValue(fail('NETWORK_ERROR', 'Offline'));
  await act(() => result.current.refetch());
  getWebhookMappings.mockResolvedValue(ok([]));
  await serviceAnswers();
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
});
