import { QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, render, renderHook } from '@testing-library/react';
import type { ComponentType, ReactNode } from 'react';
import { Fragment, Suspense } from 'react';
import { afterEach, beforeEach } from 'vitest';
import { kitHost } from '#launcher/data/kit-host.ts';
import { bindIpcEvents } from '#launcher/data/push-bindings.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { KitHostContext } from '#launcher/kit/kit-host.ts';
import type { ApiStubs, Payload, PushMethod } from './fake-bridge.ts';
import { emit, stubApi } from './fake-bridge.ts';

export type { Api } from '#shared/channels/table.ts';
export type { ApiStubs };
export { stubApi };

interface Options {
  api?: ApiStubs;
  /** Providers of the test's own, inside those of the application. */
  wrapper?: ComponentType<{ children: ReactNode }>;
}

const defaults = queryClient.getDefaultOptions();
queryClient.setDefaultOptions({ ...defaults, queries: { ...defaults.queries, retryDelay: 0 } });

beforeEach(() => bindIpcEvents());
// `data/` writes to the one client of the application, so each test gets that one, emptied.
afterEach(() => {
  act(() => accountForgotten.emit());
  cleanup();
  queryClient.clear();
  localStorage.clear();
});

function prepare({ api = {}, wrapper: Inner = Fragment }: Options) {
  stubApi(api);
  return ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>
      <KitHostContext value={kitHost}>
        <Suspense>
          <Inner>{children}</Inner>
        </Suspense>
      </KitHostContext>
    </QueryClientProvider>
  );
}

/** Renders `ui` as the application would, with `api` in place of the main process. */
export const renderPage = (ui: ReactNode, options: Options = {}) => render(ui, { wrapper: prepare(options) });

export const renderPageHook = <Result, Props>(
  hook: (props: Props) => Result,
  { initialProps, ...options }: Options & { initialProps?: Props } = {},
) => renderHook(hook, { wrapper: prepare(options), initialProps });

/** Sends what the main process would push. The query cache tells its views a timer tick later. */
export const push = <M extends PushMethod>(method: M, payload: Payload<M>): Promise<void> =>
  act(async () => emit(method, payload));
