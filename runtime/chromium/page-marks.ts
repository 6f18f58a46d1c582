/*
 * Builds one script from small pieces of source, registers it for the documents to come, and turns
 * the binding calls that come back over the session into the two callbacks. Listening starts
 * before the bindings exist, so no call is missed.
 */
import type { CDPSession } from 'puppeteer-core';

const WORLD = 'kelvori';
const FOCUSED = 'kelvoriFocused';
const FULL_SCREEN = 'kelvoriFullScreen';

/**
 * What a browser doesn't tell of its windows: a script beside the page's own, which can't see it, reports the focus
 * and the full screen, and keeps the title.
 */
export async function markPage(
  session: CDPSession,
  {
    title,
    onFocus,
    onFullScreen,
  }: { title: string | null; onFocus: () => void; onFullScreen: (isOn: boolean) => void },
): Promise<void> {
  // This runs in the browser: its source text is pasted into the script, so it can use nothing
  // from this module but its argument.
  const keepTitle = (wanted: string) => {
    const keep = () => {
      // Setting the title sets off the observer again; the comparison ends that loop.
      if (document.title !== wanted) document.title = wanted;
    };
    const begin = () => {
      keep();
      new MutationObserver(keep).observe(document.head, {
        subtree: true,
        childList: true,
        characterData: true,
      });
    };
    // While the document is still being parsed, there may be no head to observe yet.
    if (document.readyState === 'loading') addEventListener('DOMContentLoaded', begin);
    else begin();
  };
  const source = [
    `addEventListener('focus', () => ${FOCUSED}(''))`,
    `matchMedia('(display-mode: fullscreen)').addEventListener('change', ({ matches }) => ${FULL_SCREEN}(String(matches)))`,
    title === null ? '' : `(${keepTitle})(${JSON.stringify(title)})`,
  ].join(';');

  // The page's bridge calls its binding over the same session, hence the look at the name. A
  // binding carries only text, so the state arrives as "true" or "false".
  session.on('Runtime.bindingCalled', ({ name, payload }) => {
    if (name === FOCUSED) onFocus();
    if (name === FULL_SCREEN) onFullScreen(payload === 'true');
  });
  await session.send('Page.enable');
  await session.send('Runtime.enable');
  for (const name of [FOCUSED, FULL_SCREEN]) {
    await session.send('Runtime.addBinding', { name, executionContextName: WORLD });
  }
  await session.send('Page.addScriptToEvaluateOnNewDocument', {
    worldName: WORLD,
    source: `if (window === window.top) {${source}}`,
  });
}
