import type { Screen } from './app.ts';
import { until } from './app.ts';

/** A Minecraft game's page and its sheets, as the streamer uses them. */
export function minecraftPage(screen: Screen) {
  const { page } = screen;

  /** Waits until it is enabled. Behind an open dialog nothing is found. */
  const control = (name: string, role = 'button') =>
    until(`the enabled ${role} "${name}"`, async () => {
      const found = await page.$(`::-p-aria([name="${name}"][role="${role}"])`);
      return (await found?.evaluate((element) => !element.matches(':disabled, [aria-disabled=true]')))
        ? found
        : null;
    });
  /** By keyboard, which a sheet that is still moving can't make miss. */
  const press = async (name: string, role?: string): Promise<void> =>
    (await control(name, role)).press('Space');

  return {
    control,
    press,
    async open(game: string): Promise<void> {
      await page.setViewport({ width: 1536, height: 960 });
      await screen.press('Play');
      await screen.makeLive(game);
      // The card's placeholder has buttons too, which it takes away with it.
      await until('the loaded card', async () => !(await screen.text()).includes('Loading…'));
      await press('Edit gift events');
      await screen.sees('Game setup');
    },
    /** For a button whose name is a whole card. */
    choose: async (text: string) => (await page.waitForSelector(`dialog b::-p-text(${text})`))?.click(),
    agree: async () =>
      (await page.waitForSelector('dialog input[type=checkbox]:not([role])'))?.press('Space'),
    async close(): Promise<void> {
      await page.keyboard.press('Escape');
      await page.waitForSelector('dialog[open]', { hidden: true });
    },
    focusedName: () =>
      page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent),
  };
}
