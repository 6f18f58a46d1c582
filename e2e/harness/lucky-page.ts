/*
 * Opens the page of one lucky picker and gives a test the means to work it. Most controls are
 * found by role and accessible name through `find`, which waits for them; `click`, `type`, `isOn`
 * and `chooseGame` rely on it. The preview and the list of events are read straight from the page
 * as it is at that moment, without waiting.
 */
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import type { Screen } from './app.ts';
import { until } from './app.ts';

/** Goes from the home page to a picker's page, in a window with room for its three columns. */
export async function openLuckyPage(screen: Screen, kind: LuckyKind) {
  const { page } = screen;
  await page.setViewport({ width: 1536, height: 960 });
  await screen.press(`Open ${KIND_NAMES[kind]}`);
  await screen.sees('Equal weights');

  const find = (role: string, name: string) =>
    until(`the ${role} "${name}"`, () => page.$(`::-p-aria([name="${name}"][role="${role}"])`));
  const click = async (role: string, name: string) => (await find(role, name)).click();

  return {
    find,
    click,
    async type(role: string, name: string, text: string) {
      // The triple click selects the text already in the field, so that typing replaces it.
      await (await find(role, name)).click({ count: 3 });
      await page.keyboard.type(text);
    },
    focused: () => page.evaluate(() => document.activeElement?.getAttribute('aria-label')),
    showTestsOnOverlay: () => page.click('[aria-label=Preview] [role=switch]'),
    isOn: async (name: string) => (await find('switch', name)).evaluate((input) => input.matches(':checked')),
    /** The events' names, from the top. */
    events: () => page.$$eval('[data-sort-id] strong', (names) => names.map((name) => name.textContent)),
    /** The designs of the plays in the preview. */
    plays: () =>
      page.$$eval('.lucky-stage', (all) => all.map((stage) => stage.getAttribute('data-renderer'))),
    async chooseGame(name: string) {
      await page.click('[aria-label^="Profile game"]');
      await (await until(name, () => page.$(`[role=menu] ::-p-text("${name}")`))).click();
      // The button's label carries the chosen game, so finding it under the new name shows that
      // the choice was taken.
      await find('button', `Profile game: ${name}`);
      await screen.sees('Equal weights');
    },
  };
}
