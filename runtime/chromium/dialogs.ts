/*
 * Shows small windows drawn in HTML and waits for what their user does in them. `inDialog` opens a
 * page, sizes and centres its window, writes the markup and lends the page to a callback, whose
 * result it passes on. `ask` uses it to draw one button per answer and to learn which was pressed.
 * The page is closed however the work ends.
 */
import type { Page } from 'puppeteer-core';
import { ProtocolError } from 'puppeteer-core';
import type { Question } from '../runtime.ts';
import type { Browser } from './browser.ts';
import { windowFrame } from './frame.ts';

/** Plain, in the application's colours. */
const STYLE = `
  :root { color-scheme: dark; font: 14px/20px Inter, system-ui, sans-serif; }
  body { margin: 0; height: 100vh; box-sizing: border-box; padding: 20px; display: flex; flex-direction: column;
    gap: 12px; background: #17181b; color: #f3f4f6; }
  h1 { margin: 0; font-size: 20px; line-height: 26px; }
  p { margin: 0; color: #b4b7be; white-space: pre-wrap; overflow: auto; flex: 1; }
  footer { display: flex; justify-content: flex-end; gap: 8px; }
  button { height: 34px; padding: 0 16px; border: 0; border-radius: 12px; background: #26292e; color: inherit;
    font: inherit; font-weight: 600; cursor: pointer; }
  button.main { background: #ff8a3d; color: #1d0f04; }
  :focus-visible { outline: 2px solid #ffa566; outline-offset: 2px; }
  input { height: 44px; padding: 0 12px; border: 1px solid #ffffff21; border-radius: 12px; background: #121316;
    color: inherit; font: inherit; }
  ul { margin: 0; padding: 4px; flex: 1; overflow: auto; list-style: none; border-radius: 12px; background: #121316; }
  li { padding: 6px 10px; border-radius: 8px; cursor: default; white-space: nowrap; overflow: hidden;
    text-overflow: ellipsis; }
  li:hover { background: #1e2024; }
  li[aria-selected=true] { background: #ff8a3d24; color: #ffa566; }
`;

/**
 * Numeric references serve for text and quoted attributes alike: `<` becomes `&#60;`. `inDialog`
 * escapes only the title, so callers have to escape the text in their `body` themselves.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (char) => `&#${char.charCodeAt(0)};`);

/** Opens a small window of the adapter's own, and closes it when the work is done. Null: its user closed it. */
export async function inDialog<T>(
  browser: Browser,
  { title, size, body }: { title: string; size: { width: number; height: number }; body: string },
  work: (page: Page) => Promise<T>,
): Promise<T | null> {
  const page = await browser.openPage();
  try {
    const frame = await windowFrame(await page.createCDPSession());
    await frame.sizeContent(size.width, size.height);
    // Centring reads the window's current bounds, so it has to come after the sizing.
    await frame.center(await page.evaluate(() => ({ width: screen.availWidth, height: screen.availHeight })));
    await page.setContent(
      `<!doctype html><title>${escapeHtml(title)}</title><style>${STYLE}</style><h1>${escapeHtml(title)}</h1>${body}`,
    );
    // Without `await` the `finally` would close the page while the work still runs, and the
    // `catch` would miss its errors.
    return await work(page);
  } catch (error) {
    // The browser no longer answers for a window that is closed.
    if (error instanceof ProtocolError) return null;
    throw error;
  } finally {
    // The page may be gone already, and a failed close must not replace the result.
    await page.close().catch(() => {});
  }
}

/**
 * Completes with an index into `buttons`. Escape and a closed window both count as `cancel`.
 */
export async function ask(browser: Browser, question: Question): Promise<number> {
  const { title, message, buttons, defaultButton, cancel } = question;
  const drawn = buttons.map((label, index) => {
    const main = index === defaultButton ? 'class="main" autofocus' : '';
    return `<button value="${index}" ${main}>${escapeHtml(label)}</button>`;
  });
  const body = `<p>${escapeHtml(message)}</p><footer>${drawn.join('')}</footer>`;
  // The inner function runs in the page and can't see this scope, so `cancel` is handed over as
  // its argument `onEscape`.
  const pressed = await inDialog(browser, { title, size: { width: 460, height: 220 }, body }, (page) =>
    page.evaluate(
      (onEscape) =>
        new Promise<number>((resolve) => {
          addEventListener('keydown', ({ key }) => {
            if (key === 'Escape') resolve(onEscape);
          });
          for (const button of document.querySelectorAll('button')) {
            // A button's value is text there: "1" has to become 1 again.
            button.addEventListener('click', () => resolve(Number(button.value)));
          }
        }),
      cancel,
    ),
  );
  return pressed ?? cancel;
}
