import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { trustLoopback } from '#shared/secure-address.ts';
import { initWebFonts } from '#shared/web-fonts.ts';
import { follow } from './follow.ts';
import type { StreamView } from './view.ts';
import { STREAM_VIEWS } from './views.ts';

const RELOAD_MS = 2000;
const link = location.origin + location.pathname;

/** A failed import stays failed until the next load, and a load without the service would end on an error page. */
function reloadWhenServed(): void {
  setTimeout(async () => {
    const answer = await fetch(link, { method: 'HEAD' }).catch(() => null);
    if (answer?.ok) location.reload();
    else reloadWhenServed();
  }, RELOAD_MS);
}

/** The last picture stays while the service is away. A view that throws leaves the page empty until the next event. */
function show(View: StreamView): void {
  const container = document.getElementById('root');
  if (!container) throw new Error('The page has no root element');
  const root = createRoot(container);
  const render = (json: string) => {
    const event = { state: JSON.parse(json) as never, receivedAt: performance.now() };
    // Batched, two quick events would be one render, and what the first says only once would be lost.
    flushSync(() => root.render(<View {...event} />));
  };
  follow(link, render, () => root.unmount());
}

trustLoopback(true);
initWebFonts(location.origin);
const [, , page = ''] = location.pathname.split('/');
STREAM_VIEWS.get(page)?.().then(show, reloadWhenServed);
