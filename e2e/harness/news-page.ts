/*
 * Drives the news page of a signed-in window: opens it from the account menu, searches it, reads
 * an item and looks for clipped content. The exported selectors name the page's regions for the
 * tests and for the helpers here. `search` and `read` end by waiting for what they caused, so that
 * the next step doesn't meet the former content.
 */
import type { Screen } from './app.ts';
import { until } from './app.ts';

export const BOARD = '[aria-label="News & updates"] section:has(> header > h2.ellipsis)';
export const TEAM_LANE = '[aria-label="From the team and the app"]';
export const INDEX = '[aria-label="All news and updates"]';
export const CONTEXT = '[aria-label="About this item"]';

/** The news page of a signed-in window. */
export function newsPage(screen: Screen) {
  const { page } = screen;
  const click = (selector: string) => page.locator(selector).click();
  /** Of what can be seen, each on one line. */
  const texts = (selector: string) =>
    page.$$eval(selector, (found) =>
      found
        .filter((one) => one.checkVisibility())
        .map((one) => (one as HTMLElement).innerText.replace(/\s+/g, ' ').trim()),
    );
  const shows = (selector: string, text: string) =>
    until(`"${text}" in ${selector}`, async () => (await texts(selector)).join().includes(text)).catch(
      async (error: Error) => {
        // Adds what the region does show, read anew after the wait has failed.
        throw new Error(`${error.message}: ${await texts(selector)}`);
      },
    );

  async function search(query: string): Promise<void> {
    // Control is held for both K and A, so that a former query is selected and then replaced. It
    // must be up before the typing, or the letters would count as shortcuts.
    await page.keyboard.down('Control');
    await page.keyboard.press('k');
    await page.keyboard.press('a');
    await page.keyboard.up('Control');
    await page.keyboard.type(query);
    await shows(BOARD, `Results for “${query}”`);
  }

  return {
    click,
    texts,
    shows,
    search,
    async open(): Promise<void> {
      await click('header button[aria-label^="Account"]');
      await click('[role=menu] ::-p-text(News & updates)');
      await page.waitForSelector(BOARD);
    },
    /** Opens the first result for `query` in the reader. */
    async read(query: string): Promise<void> {
      // `search` waits for the heading of the results, so the click doesn't land on an article
      // listed before.
      await search(query);
      await click(`${BOARD} article footer button`);
      await page.waitForSelector(CONTEXT);
    },
    /** Whatever can be seen of the page but reaches out of a box that clips it. */
    cutOff: () =>
      page.$$eval('[data-fills-window] :is(li, footer, h1, h2, h3, button)', (found) =>
        found
          .filter((one) => one.checkVisibility())
          .filter((one) => {
            const { bottom, right } = one.getBoundingClientRect();
            for (let box = one.parentElement; box; box = box.parentElement) {
              const { overflowY, columnWidth } = getComputedStyle(box);
              // Behind a box that scrolls or sets columns, content may rightly lie out of sight,
              // so the walk outwards ends there.
              if (overflowY === 'auto' || columnWidth !== 'auto') return false;
              const edges = box.getBoundingClientRect();
              // One pixel is allowed for rounding: in a box that ends at 600, a bottom of 600.6
              // passes and 602 is reported.
              if (overflowY !== 'visible' && (bottom > edges.bottom + 1 || right > edges.right + 1))
                return true;
            }
            return false;
          })
          .map((one) => one.textContent.slice(0, 60)),
      ),
  };
}
