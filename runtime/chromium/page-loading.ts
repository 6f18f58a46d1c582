import type { HTTPRequest, Page } from 'puppeteer-core';
import type { WindowEvents } from '../runtime.ts';

/** Another load, or a refused one, has taken its place. */
const OVERTAKEN = 'net::ERR_ABORTED';

/** Reports how the loading of a page's own document ends; its frames don't count. */
export function watchLoading(
  page: Page,
  emit: <K extends keyof WindowEvents>(event: K, payload: WindowEvents[K]) => void,
): void {
  let status = 200;
  let underWay: HTTPRequest | null = null;
  const isDocument = (request: HTTPRequest) =>
    request.isNavigationRequest() && request.frame() === page.mainFrame();

  page.on('request', (request) => {
    if (!isDocument(request)) return;
    underWay = request;
    emit('loading', undefined);
  });
  page.on('response', (response) => {
    if (isDocument(response.request())) status = response.status();
  });
  page.on('load', () => {
    // Neither the browser's error page nor the empty one at a window's beginning was asked for.
    if (!/^(chrome-error:|data:|about:blank#)/.test(page.url())) emit('loaded', { status });
  });
  page.on('requestfailed', (request) => {
    const error = request.failure()?.errorText ?? 'The page could not be loaded';
    if (!isDocument(request)) return;
    if (error !== OVERTAKEN) emit('load-failed', { url: request.url(), error });
    else if (request === underWay) emit('load-dropped', undefined);
  });
  page.on('console', (message) => {
    if (message.type() === 'error') emit('console-error', message.text());
  });
  page.on('pageerror', (error) =>
    emit('console-error', error instanceof Error ? (error.stack ?? error.message) : String(error)),
  );
  page.on('dialog', (dialog) => {
    // A page's own dialogs would halt it; only its farewell question gets a yes.
    void (dialog.type() === 'beforeunload' ? dialog.accept() : dialog.dismiss()).catch(() => {});
  });
}
