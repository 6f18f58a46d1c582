import type { WebContents } from 'electron';
import { isBelow } from '../address.ts';
import type { WindowEvents } from '../runtime.ts';

/** Another load, or a refused one, has taken its place. */
const ERR_ABORTED = -3;

type Emit = <E extends keyof WindowEvents>(event: E, payload: WindowEvents[E]) => void;

/** Turns what a page does into the window's events. */
export function reportPage(contents: WebContents, emit: Emit): void {
  let status = 200;
  let hasFailed = false;
  let isUndecided = false;
  contents.on('did-start-navigation', ({ isMainFrame, isSameDocument }) => {
    if (!isMainFrame || isSameDocument) return;
    hasFailed = false;
    isUndecided = true;
    emit('loading', undefined);
  });
  contents.on('did-navigate', (_event, _url, code) => {
    isUndecided = false;
    // Addresses that don't speak HTTP have no status.
    status = code > 0 ? code : 200;
  });
  contents.on('did-fail-load', (_event, code, error, url, isMainFrame) => {
    if (!isMainFrame || code === ERR_ABORTED) return;
    hasFailed = true;
    isUndecided = false;
    emit('load-failed', { url, error });
  });
  contents.on('did-stop-loading', () => {
    if (isUndecided) emit('load-dropped', undefined);
    isUndecided = false;
  });
  contents.on('did-finish-load', () => {
    if (!hasFailed) emit('loaded', { status });
  });

  // A page that asks before it closes would stay: Electron has no question to show.
  contents.on('will-prevent-unload', (event) => event.preventDefault());
  contents.on('render-process-gone', (_event, { reason, exitCode }) => emit('gone', { reason, exitCode }));
  contents.on('unresponsive', () => {
    if (!contents.isDevToolsOpened()) emit('unresponsive', undefined);
  });
  contents.on('responsive', () => emit('responsive', undefined));
  contents.on('console-message', ({ level, message }) => {
    if (level === 'error') emit('console-error', message);
  });
}

/** Lets the page open no windows, and leave its place only when the application sends it. */
export function fencePage(contents: WebContents, staysIn: string | undefined, emit: Emit): void {
  contents.setWindowOpenHandler(({ url }) => {
    emit('open-link', url);
    return { action: 'deny' };
  });
  if (!staysIn) return;
  const refuseForeign = (event: { url: string; isMainFrame: boolean; preventDefault(): void }) => {
    if (!event.isMainFrame || isBelow(event.url, staysIn)) return;
    event.preventDefault();
    emit('open-link', event.url);
  };
  contents.on('will-navigate', refuseForeign);
  contents.on('will-redirect', refuseForeign);
}
