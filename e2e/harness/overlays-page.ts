import type { StoredAccount } from '#local-service/accounts.ts';
import type { Control } from '#local-service/control.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { Screen } from './app.ts';
import { until } from './app.ts';

/** Opens the overlays page in a signed-in window. */
export async function overlaysPage({ screen, control }: { screen: Screen; control: Control }) {
  const { page } = screen;
  await page.setViewport({ width: 1536, height: 960 });
  await page.locator('nav ::-p-text(Overlays)').click();
  await screen.sees('Your overlays');

  /** Presses by key: a toast or the bug button may lie over it. */
  async function use(selector: string): Promise<void> {
    const element = await until(selector, () => page.$(selector));
    await element.evaluate((found) => {
      found.closest<HTMLElement>('button, input')?.focus();
      // The scroll that this may cause is told with the next frame, and would close a menu.
      return new Promise(requestAnimationFrame);
    });
    await page.keyboard.press('Space');
  }
  const button = (text: string) => use(`:is(main, [role=menu], dialog) button:enabled::-p-text(${text})`);

  function stored(): StoredAccount['streamOverlays'] {
    let overlays: StoredAccount['streamOverlays'] = [];
    control.edit(SEEDED_LOGIN.email, (account) => {
      overlays = account.streamOverlays;
    });
    return overlays;
  }

  return {
    page,
    use,
    button,
    stored,
    storedOf: (type: string) => stored().find((overlay) => overlay.type === type),
    async select(name: string): Promise<void> {
      await use(`aside li > button:has(b[title="${name}"])`);
      await page.waitForSelector(`section[aria-label="${name}"]`);
    },
    showSettings: () => use('[data-tab=settings]'),
    /** Picks an item of the editor's menu, and confirms it. */
    async confirm(item: 'new link' | 'delete'): Promise<void> {
      await use('main [aria-haspopup=menu][aria-label=More]');
      await use(`[role=menuitem]:nth-of-type(${item === 'delete' ? 4 : 3})`);
      await use('dialog[open] footer button:last-child');
    },
    /** Selects the text of the field with this label, so that typing replaces it. */
    async overwrite(label: string, text: string): Promise<void> {
      const field = await until(`the field "${label}"`, async () => {
        const found = await page.$$(`main ::-p-aria([name="${label}"])`);
        for (const element of found) if (await element.evaluate((it) => it.matches('input'))) return element;
        return null;
      });
      await field.focus();
      await field.evaluate((input) => input instanceof HTMLInputElement && input.select());
      await page.keyboard.type(text);
    },
    saved: () => page.waitForSelector('main [data-status=saved]'),
    toasts: () => page.$$eval('[data-sonner-toast]', (all) => all.map((toast) => toast.textContent)),
    focused: () => page.evaluate(() => document.activeElement?.textContent),
  };
}
