import type { Page } from 'puppeteer-core';
import type { Screen } from './app.ts';
import { until } from './app.ts';

/** A question or file dialog of the desktop, by its title. */
const dialog = ({ page }: Screen, title: string): Promise<Page> =>
  until(`the dialog "${title}"`, async () => {
    for (const other of await page.browser().pages()) {
      if ((await other.title().catch(() => '')) === title) return other;
    }
    return null;
  });

/** The dialog may close before its browser has confirmed the press. */
export async function press(page: Page, selector: string): Promise<void> {
  const button = await page.waitForSelector(selector);
  await button?.click().catch((error: Error) => {
    if (!error.message.includes('Target closed')) throw error;
  });
}

export async function answerQuestion(screen: Screen, title: string, button: string): Promise<void> {
  const question = await dialog(screen, title);
  await press(question, `::-p-aria([name="${button}"][role="button"])`);
}

/** Goes to a folder and chooses these files in it, in the order in which the dialog lists them. */
export async function chooseFiles(
  screen: Screen,
  title: string,
  folder: string,
  names: string[],
): Promise<void> {
  const choice = await dialog(screen, title);
  const oldRow = await choice.waitForSelector('li');
  const path = await choice.waitForSelector('input');
  await path?.click({ count: 3 });
  await path?.type(`${folder}\n`);
  // The dialog may have opened in this very folder: the rows from before are about to be replaced.
  await choice.waitForFunction((row) => !row?.isConnected, { polling: 'mutation' }, oldRow);
  for (const name of names) await (await choice.waitForSelector(`li::-p-text(${name})`))?.click();
  await press(choice, '#choose');
}

export const closeDialog = async (screen: Screen, title: string): Promise<void> =>
  (await dialog(screen, title)).close();
