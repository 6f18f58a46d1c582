import type { Screen } from './app.ts';
import { until } from './app.ts';
import { clipboard } from './clipboard.ts';

/** For one step, on a machine that is busy with much else. */
export const PATIENCE_MS = 120_000;

export type Streamer = Awaited<ReturnType<typeof patientStreamer>>;

/** Somebody who has only the window, and waits until a control is there and enabled. */
export async function patientStreamer(screen: Screen) {
  const { page } = screen;
  page.setDefaultTimeout(PATIENCE_MS);
  await page.setViewport({ width: 1280, height: 800 });

  const waitsFor = <T>(what: string, look: () => Promise<T> | T) =>
    until(what, look, PATIENCE_MS).catch(async (error: Error) => {
      throw new Error(`${error.message} in: ${await screen.text()}`);
    });
  const sees = (text: string) => waitsFor(`"${text}"`, async () => (await screen.text()).includes(text));
  const closed = () => waitsFor('the dialog to close', async () => !(await page.$('dialog[open]')));

  /** Found and pressed in one step, so that no render and no toast gets between. An open dialog hides the rest. */
  const activate = (selector: string, name?: string) =>
    waitsFor(name ?? selector, () =>
      page.evaluate(
        (selector, name) => {
          const layer = [...document.querySelectorAll('dialog[open]')].at(-1) ?? document;
          const control = [...layer.querySelectorAll<HTMLElement>(selector)].find(
            (one) =>
              !one.matches(':disabled, [aria-disabled=true]') &&
              (!name || [one.ariaLabel, ...one.innerText.split('\n')].some((line) => line?.trim() === name)),
          );
          control?.focus();
          control?.click();
          return Boolean(control);
        },
        selector,
        name,
      ),
    );
  const press = (name: string, scope = '') => activate(`${scope} :is(button, label, input)`, name);

  return {
    screen,
    waitsFor,
    sees,
    closed,
    press,
    tick: (selector: string) => activate(selector),
    async fill(selector: string, text: string): Promise<void> {
      await activate(selector);
      await page.evaluate(() => document.execCommand('selectAll'));
      await page.keyboard.type(text);
    },
    openTab: (name: string) => press(name, 'header nav'),
    async openMenu(item: string): Promise<void> {
      await activate('header button[aria-label^=Account]');
      await press(item, '[role=menu]');
    },
    /** Presses the button, and closes the guide that goes with it. */
    async copyLink(button: string, confirmation: string): Promise<string> {
      await press(button);
      await sees(confirmation);
      const link = await clipboard(screen);
      await press('Close');
      await closed();
      return link;
    },
  };
}
