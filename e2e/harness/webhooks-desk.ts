/*
 * Opens the app as the seeded streamer on the webhooks page and gives a test its controls. The
 * account is edited in `prepare`, then `openWebhooks` goes there through the account menu, and the
 * returned helpers act on the page by accessible name and role. `stored` reads the service's side,
 * so a test can compare what is shown with what was kept.
 */
import type { StoredAccount } from '#local-service/accounts.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { completeWebhook } from '#local-service/rules.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import type { Screen } from './app.ts';
import { until } from './app.ts';
import { liveDesk } from './signed-in-app.ts';

/** A webhook for any gift, without a wait, whose name is also its id. */
export const webhook = (name: string, url: string, more: Partial<WebhookMapping> = {}): WebhookMapping =>
  completeWebhook({
    id: name,
    name,
    url,
    platform: 'tiktok',
    enabled: true,
    trigger: 'gift',
    cooldownMs: 0,
    ...more,
  });

export async function openWebhooks({ page, sees }: Screen): Promise<void> {
  await page.setViewport({ width: 1536, height: 960 });
  await page.locator('button[aria-label^=Account]').click();
  await page.locator('[role=menuitem]::-p-text(Webhooks)').click();
  await sees('Your webhooks');
}

/** The seeded streamer, changed by `edit`, on the webhooks page. */
export async function webhooksDesk(edit: (account: StoredAccount) => void = () => {}) {
  const desk = await liveDesk({
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        // Emptied before `edit` runs, so a test can still put in notices of its own.
        account.giftNotices = [];
        edit(account);
      }),
  });
  const { page } = desk.screen;
  await openWebhooks(desk.screen);
  // The role tells apart controls that share a name, such as a button and a text box.
  const named = (name: string, role: string) => page.locator(`::-p-aria([name="${name}"][role="${role}"])`);

  return {
    ...desk,
    page,
    /** Waits until the control stands still. */
    click: (name: string, role = 'button') => named(name, role).click(),
    /** By key, since a toast may lie over the control. */
    async activate(name: string, role = 'button'): Promise<void> {
      await (await named(name, role).waitHandle()).press('Space');
    },
    /** Replaces the text of a box. */
    async type(name: string, text: string): Promise<void> {
      const box = await named(name, 'textbox').waitHandle();
      await box.focus();
      // Selects the old text of the focused box, so that Backspace clears it before the typing.
      await page.evaluate(() => document.execCommand('selectAll'));
      await page.keyboard.press('Backspace');
      await page.keyboard.type(text);
    },
    // The label of the focused element, or its trimmed text when it has no label.
    focused: () =>
      page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent?.trim()),
    closed: () => until('the dialog to close', async () => !(await page.$('dialog[open]'))),
    stored(): WebhookMapping[] {
      let webhooks: WebhookMapping[] = [];
      desk.control.edit(SEEDED_LOGIN.email, (account) => {
        webhooks = account.webhooks;
      });
      return webhooks;
    },
  };
}
