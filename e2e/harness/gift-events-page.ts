/*
 * Opens one game's gift events in the window and gives a test the means to press, focus and read
 * their rows. `find` is the base: it waits for a row by the text of its `strong` element and then
 * for a part inside it, and `button`, `press`, `focus` and `says` build on it. What the page shows
 * is read from the window, while `stored` reads the service's account, so that a test can compare
 * the two.
 */
import type { ElementHandle } from 'puppeteer-core';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { Screen } from './app.ts';
import { until } from './app.ts';
import { liveDesk } from './signed-in-app.ts';

type Desk = Awaited<ReturnType<typeof liveDesk>>;

/** One game's page as its streamer uses it. */
export async function giftEvents({ screen, control }: Pick<Desk, 'screen' | 'control'>, game: string) {
  const { page } = screen;
  await page.setViewport({ width: 1536, height: 960 });
  await screen.makeLive(game);
  await screen.press('Edit gift events');
  await page.waitForSelector('[data-mapping-id]');

  /** Looked for until it is there: while a test's result is shown, there is no "Test". */
  const find = async (name: string, selector = '*') => {
    const found = await until(`${selector} of the gift event "${name}"`, async () => {
      // The function runs in the page and can't see variables from here, so both strings are
      // handed over as arguments.
      const handle = await page.evaluateHandle(
        (wanted, inner) =>
          [...document.querySelectorAll('[data-mapping-id]')]
            .find((row) => row.querySelector('strong')?.textContent === wanted)
            ?.querySelector<HTMLElement>(inner),
        name,
        selector,
      );
      // A missing row or part comes back as a handle to `undefined`, for which `asElement` gives
      // null, and the search goes on.
      return handle.asElement();
    });
    return found as ElementHandle<HTMLElement>;
  };
  // Matches the beginning of the label, so "Test" also finds "Test Rose"; if several parts of the
  // row fit, the first in the document is taken.
  const button = (name: string, action: string) =>
    find(name, `button[aria-label^="${action}"], input[aria-label^="${action}"]`);

  return {
    /** What viewers send, from the first gift event to the last. */
    names: (): Promise<string[]> =>
      page.$$eval('[data-mapping-id]', (rows) =>
        rows.map((element) => element.querySelector('strong')?.textContent ?? ''),
      ),
    press: async (name: string, action: string): Promise<void> => (await button(name, action)).click(),
    focus: async (name: string, action: string): Promise<void> => (await button(name, action)).focus(),
    says: (name: string, text: string): Promise<unknown> =>
      until(`"${text}" in the row "${name}"`, async () =>
        (await find(name)).evaluate((part, wanted) => part.parentElement?.innerText.includes(wanted), text),
      ),
    toasts: (): Promise<string[]> =>
      page.$$eval('[data-sonner-toast]', (shown) => shown.map((toast) => (toast as HTMLElement).innerText)),
    stored: (): TriggerMapping[] => {
      // The edit changes nothing and serves to read the account. Its callback has to run before
      // `return`, or the list would still be empty.
      let mappings: TriggerMapping[] = [];
      control.edit(SEEDED_LOGIN.email, (account) => {
        mappings = account.mappings;
      });
      return mappings;
    },
  };
}

/** Signed in, with the page of one game open and nothing that covers it. */
export async function giftEventsDesk(game: string) {
  const desk = await liveDesk();
  // Emptied before the page is opened, since a notice lying over it could take the clicks.
  desk.control.edit(SEEDED_LOGIN.email, (account) => {
    account.giftNotices = [];
  });
  return { ...desk, events: await giftEvents(desk, game) };
}

export const focusedLabel = ({ page }: Screen): Promise<string | null | undefined> =>
  page.evaluate(() => document.activeElement?.getAttribute('aria-label'));
