import type { CDPSession } from 'puppeteer-core';

const WORLD = 'kelvori';
const FOCUSED = 'kelvoriFocused';

/**
 * What a browser doesn't tell of its windows: a script beside the page's own, which can't see it, reports the focus
 * and keeps the title.
 */
export async function markPage(
  session: CDPSession,
  { title, onFocus }: { title: string | null; onFocus: () => void },
): Promise<void> {
  const keepTitle = (wanted: string) => {
    const keep = () => {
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
    if (document.readyState === 'loading') addEventListener('DOMContentLoaded', begin);
    else begin();
  };
  const source = [
    `addEventListener('focus', () => ${FOCUSED}(''))`,
    title === null ? '' : `(${keepTitle})(${JSON.stringify(title)})`,
  ].join(';');

  session.on('Runtime.bindingCalled', ({ name }) => {
    if (name === FOCUSED) onFocus();
  });
  await session.send('Page.enable');
  await session.send('Runtime.enable');
  await session.send('Runtime.addBinding', { name: FOCUSED, executionContextName: WORLD });
  await session.send('Page.addScriptToEvaluateOnNewDocument', {
    worldName: WORLD,
    source: `if (window === window.top) {${source}}`,
  });
}
