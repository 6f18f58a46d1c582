import { installRendererErrorReporting } from './data/error-reporting.ts';
import { listenForDeepLinks } from './system/start/deep-links.ts';

installRendererErrorReporting();
listenForDeepLinks();

/** Everything else may be what is broken, so this is plain and in English. */
function offerReload(): void {
  const splash = document.querySelector('.splash div');
  if (!splash) return;
  const title = document.createElement('h1');
  title.textContent = 'Kelvori couldn’t start.';
  const button = document.createElement('button');
  button.textContent = 'Reload app';
  button.addEventListener('click', () => location.reload());
  splash.role = 'alert';
  splash.ariaLabel = null;
  splash.replaceChildren(title, button);
  button.focus();
}

// Loaded afterwards, so that the splash is on screen first.
void import('./system/start/boot.tsx')
  .then(({ boot }) => boot())
  .catch((error: unknown) => {
    offerReload();
    throw error;
  });
